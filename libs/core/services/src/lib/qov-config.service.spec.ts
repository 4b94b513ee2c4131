/*
 * Runs `QOVConfig` against a fake HTTP server and checks what it asks for, what it makes of the
 * answers and what it remembers. A test starts a call without awaiting it, takes the request that
 * this sends, flushes an answer and only then awaits the result; awaiting first would hang. Most
 * of the settings tests go through `start`, which also switches the service to mobile, while tests
 * that skip it see the service's defaults. Each test gets a service and a server of its own.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { CMS_MODELS } from '@qov/core/cms';
import { BrevaneDataStore } from './data-store/brevane-data-store';
import { GoogleMapsLazyConfig } from './google-maps-lazy-config';
import { addModels } from './model-registry';
import { QOVConfig, type StartDocument } from './qov-config.service';

// `QOVConfig` throws on any page request unless a model is registered as "Page".
addModels(CMS_MODELS);

const DOCUMENT: StartDocument = {
  website: { protocol: 'https', domain: 'loja.example' },
  core_config: { store_manager_config: { app_version: '1.2' } },
};
const FAILURE = { status: 500, statusText: 'x' };

describe('QOVConfig', () => {
  let config: QOVConfig;
  let server: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClientTesting(), BrevaneDataStore] });
    config = TestBed.inject(QOVConfig);
    server = TestBed.inject(HttpTestingController);
    // Keeps expected errors out of the test output and records them, so that a test can check the
    // message.
    vi.spyOn(console, 'error').mockReturnValue();
  });
  afterEach(() => vi.restoreAllMocks());

  // `expectOne` throws unless exactly one such request is open, so it also proves that calls made
  // together share a request.
  const startRequest = () => server.expectOne('/api/core_init/');

  async function start(document = DOCUMENT): Promise<void> {
    const started = config.QOVInit(true);
    startRequest().flush({ data: document });
    await started;
  }

  /** The one request for a page, once the service has sent it. */
  const pageRequest = () => vi.waitFor(() => server.expectOne(({ url }) => url.includes('cms/page')));
  // A page in the form of a JSON:API answer, with just the attributes that the test needs.
  const pageOf = (attributes: object) => ({ data: { type: 'Page', id: '3', attributes } });

  it('asks in public, once for all who wait, and never again', async () => {
    // All three calls come before the answer. The second, without `true`, joins the open request,
    // and the third waits for it because no group is there yet.
    const waiting = [config.QOVInit(true), config.QOVInit(), config.getCoreConfig('store_manager_config')];
    const exchange = startRequest();
    expect(exchange.request.headers.get('Authorization')).toBe('none');
    exchange.flush({ data: DOCUMENT });
    expect(await Promise.all(waiting)).toEqual([DOCUMENT, DOCUMENT, { app_version: '1.2' }]);
    // `toBe` asks for the same object: the call is answered from `data`, and `verify` then finds
    // no further request open.
    expect(await config.QOVInit()).toBe(DOCUMENT);
    server.verify();
  });

  it('fails for all who wait, and asks anew the next time', async () => {
    // `allSettled` takes up the rejections before they happen, so none is left unhandled, and lets
    // the test look at all three.
    const waiting = Promise.allSettled([config.QOVInit(), config.QOVInit(), config.getLogoLink()]);
    startRequest().flush(null, FAILURE);
    expect((await waiting).map(({ status }) => status)).toEqual(['rejected', 'rejected', 'rejected']);
    // Works only because the failed request was cleared; otherwise this call would get the old
    // failure again.
    await start();
    expect(config.loading).toBe(false);
  });

  it('has an empty group, and says so, where the server has none', async () => {
    await start({ core_config: { cms_core: undefined } });
    expect(await config.getCoreConfig('cms_core')).toEqual([]);
    expect(console.error).toHaveBeenCalledWith('Core config cms_core not found');
    expect(TestBed.inject(GoogleMapsLazyConfig)).toEqual({ apiKey: undefined, language: 'pt' });
  });

  // The first logo has no large variant, so the normal one is used, and the slash that ends the
  // website's address is dropped before "/a.png". A full address stays as it is. A dark logo that
  // is missing gives the placeholder, not the light logo.
  it.each([
    { logos: { default_logo: '/a.png' }, dark: false, large: true, link: 'https://loja.example/a.png' },
    {
      logos: { default_logo: 'https://cdn.example/a.png' },
      dark: false,
      large: false,
      link: 'https://cdn.example/a.png',
    },
    {
      logos: { default_logo: '/a.png' },
      dark: true,
      large: false,
      link: '/assets/imgs/logo-placeholder.svg',
    },
    { logos: { default_logo_dark: '/d.png' }, dark: true, large: true, link: 'https://loja.example/d.png' },
  ])('finds the logo $link for $logos (dark: $dark, large: $large)', async ({ logos, dark, large, link }) => {
    // Keeps the website of `DOCUMENT`, without which a logo's path would give the placeholder.
    await start({ ...DOCUMENT, core_config: { cms_core: logos } });
    expect(await config.getLogoLink(dark, large)).toBe(link);
  });

  it('reads the home page, which alone is marked as home', async () => {
    await start();
    const home = config.getHome();
    const exchange = await pageRequest();
    // `start` has made the service mobile, hence the mobile address and `layout` as the only
    // include.
    expect(exchange.request.url).toMatch(
      /^\/api\/cms\/page\/get_mobile_home\/\?include=layout&fields=header%2C/,
    );
    expect(exchange.request.headers.get('Authorization')).toBe('none');
    exchange.flush(pageOf({ title: 'Início' }));
    // The answer carries no `is_home`; `getHome` sets it.
    expect((await home).is_home).toBe(true);
  });

  it('asks for the page of a path without letting the path reach elsewhere', async () => {
    const page = config.getPage([{ path: 'a b' }, { path: '../user?x=1' }]);
    const exchange = await pageRequest();
    // The segments are encoded one by one and then joined with "|", so the slash and question mark
    // of "../user?x=1" stay within its segment as "%2F" and "%3F".
    expect(exchange.request.url).toContain('/api/cms/page/a%20b|..%2Fuser%3Fx%3D1/get_page?include=header');
    exchange.flush(pageOf({ title: 'Ofertas', is_home: true }));
    // The server's own `is_home: true` doesn't count here.
    expect((await page).is_home).toBe(false);
    expect(config.current_page).toBe(await page);
  });

  it('has an empty page for an error that the shop wrote none for', async () => {
    const page = config.getErrorPage('500');
    (await pageRequest()).flush({ data: [] });
    expect((await page).id).toBeFalsy();
    // An empty page is returned but not remembered as the current one.
    expect(config.current_page).toBeUndefined();
  });
});
