/*
 * Runs AnalyticsService with the real Google, Facebook and ClearSale code in a test document,
 * while Firebase, the crash reports, the consent and the settings are stubs. The start function
 * builds the service from given settings and waits until it has settled. The tests then navigate
 * or send events and read the script elements in the head and the command queues that the trackers
 * keep on window. Those outlive a test, so they are cleared before each one.
 */
import { PlatformLocation } from '@angular/common';
import { MOCK_PLATFORM_LOCATION_CONFIG } from '@angular/common/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import { ErrorResponse } from '@qov/core/data';
import { ENVIRONMENT } from '@qov/core/interfaces';
import type { ConfigGroups } from '../config-groups';
import { QOVConfig } from '../qov-config.service';
import { AnalyticsService } from './analytics.service';
import { CrashReports } from './crash-reports.service';
import { FirebaseEvents } from './firebase-events.service';
import { TrackerScripts } from './tracker-scripts.service';
import { TrackingConsent } from './tracking-consent.service';

/**
 * Stands for any page, since the tests need only the navigation to succeed.
 */
@Component({ template: '' })
class Page {}

/**
 * The spaces and the last comma in facebook_pixel are deliberate: the service must make exactly
 * '111' and '222' of it.
 */
const allOn = {
  ga_tracking_id: 'G-1',
  ga_tag_id: 'GTM-1',
  ga_conversion_id: 'AW-1',
  facebook_pixel: ' 111 ,222,',
  clear_sale_app: 'app',
};

type Trackers = Window & {
  dataLayer?: ArrayLike<unknown>[];
  gtag?: unknown;
  fbq?: { queue: unknown[][] };
  _fbq?: unknown;
  csdp?: { q: unknown[][] };
};
const page = window as Trackers;

const firebase = { log: vi.fn(), setEnabled: vi.fn() };
const crashes = { start: vi.fn(), send: vi.fn() };
const consent = { ask: vi.fn() };

beforeEach(() => {
  // A script or queue left by the test before would be counted in this one.
  document.head.innerHTML = '';
  for (const name of ['dataLayer', 'gtag', 'fbq', '_fbq', 'csdp'] as const) delete page[name];
  for (const call of [firebase.log, firebase.setEnabled, crashes.start, crashes.send]) {
    // The service calls catch on what these return, so a reset mock must give a promise again.
    call.mockReset().mockResolvedValue(undefined);
  }
  consent.ask.mockReset().mockResolvedValue(true);
});

/**
 * Builds the service on a document that was opened at the path. On a phone, Platform answers yes
 * to 'capacitor' alone.
 */
async function start(
  settings: ConfigGroups['analytics_core'],
  { phone = false, path = '/' } = {},
): Promise<AnalyticsService> {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', component: Page }]),
      { provide: MOCK_PLATFORM_LOCATION_CONFIG, useValue: { startUrl: `https://loja.example${path}` } },
      { provide: Platform, useValue: { is: (kind: string) => phone && kind === 'capacitor' } },
      { provide: ENVIRONMENT, useValue: { firebaseConfig: null } },
      { provide: QOVConfig, useValue: { getCoreConfig: async () => settings } },
      { provide: FirebaseEvents, useValue: firebase },
      { provide: CrashReports, useValue: crashes },
      { provide: TrackingConsent, useValue: consent },
    ],
  });
  const analytics = TestBed.inject(AnalyticsService);
  // A timer fires after the pending promises, so by then the settings have loaded, the consent is
  // answered and the trackers have started.
  await new Promise((settled) => setTimeout(settled));
  return analytics;
}

const open = (url: string) => TestBed.inject(Router).navigateByUrl(url);
const scripts = () => Array.from(document.head.querySelectorAll('script'), (script) => script.src);
/**
 * A queued command is only array-like, so it is copied into an array that can be compared.
 */
const googleCommands = () => (page.dataLayer ?? []).map((command) => Array.from(command));
const googleEvents = () => googleCommands().filter(([command]) => command === 'event');
const pixelCommands = () => page.fbq?.queue ?? [];

it('starts what the shop has configured, with its ids as arguments', async () => {
  const analytics = await start(allOn);
  analytics.setClearSaleSessionId('s-1');
  // The scripts stand in the order of their start. ClearSale comes last because it waits for a
  // session id.
  expect(scripts()).toEqual([
    'https://www.googletagmanager.com/gtag/js?id=GTM-1',
    'https://connect.facebook.net/en_US/fbevents.js',
    'https://device.clearsale.com.br/p/fp.js',
  ]);
  expect(googleCommands()).toEqual([
    ['js', expect.any(Date)],
    ['config', 'GTM-1'],
    ['config', 'AW-1'],
    ['config', 'G-1'],
  ]);
  // Each pixel id adds an init and a first page view, which makes four commands for two ids.
  expect(pixelCommands()).toEqual([
    ['init', '111'],
    ['track', 'PageView'],
    ['init', '222'],
    ['track', 'PageView'],
  ]);
  expect(page.csdp?.q).toEqual([
    ['app', 'app'],
    ['sessionid', 's-1'],
  ]);
  // No script element holds inline code; the ids travel in the queues and in the Google script's
  // address.
  expect(document.head.textContent).toBe('');
});

// The key ga_tracking_id decides whether Google starts, even when it is empty. An empty id still
// stops trackEvent, while googleEvent needs only that Google runs.
it.each([
  { settings: {}, loaded: 0, events: [] },
  { settings: { ga_tag_id: 'GTM-1' }, loaded: 0, events: [] },
  { settings: { ga_tracking_id: '', ga_tag_id: 'GTM-1' }, loaded: 1, events: ['by tag'] },
  { settings: { ga_tracking_id: 'G-1' }, loaded: 1, events: ['by id', 'by tag'] },
])('with $settings Google gets $events', async ({ settings, loaded, events }) => {
  const analytics = await start(settings);
  analytics.trackEvent('by id');
  analytics.googleEvent('by tag');
  expect(scripts()).toHaveLength(loaded);
  expect(googleEvents().map(([, name]) => name)).toEqual(events);
});

describe('page views', () => {
  it('go to every tracker, without the query of sign-in pages', async () => {
    await start(allOn);
    await open('/home?q=uva');
    await open('/auth/sign-in?redirect=%2Fcdash');
    // The search on /home keeps its query; the sign-in page loses its redirect in both fields.
    const views = [
      { page_location: 'https://loja.example/home?q=uva', page_path: '/home?q=uva' },
      { page_location: 'https://loja.example/auth/sign-in', page_path: '/auth/sign-in' },
    ];
    expect(googleEvents()).toEqual(views.map((view) => ['event', 'page_view', view]));
    // Firebase gets its events only after the settings promise, hence the wait.
    await vi.waitFor(() => expect(firebase.log.mock.calls).toEqual(views.map((view) => ['page_view', view])));
    // Skips the four commands that starting the two pixels has queued.
    expect(pixelCommands().slice(4)).toEqual([
      ['track', 'PageView'],
      ['track', 'PageView'],
    ]);
  });

  // On the web with nothing configured there is no one to tell, so page views are not followed at
  // all.
  it.each([
    { phone: true, views: 1 },
    { phone: false, views: 0 },
  ])(
    'go to Firebase alone when nothing is configured: $views on the phone $phone',
    async ({ phone, views }) => {
      await start({}, { phone });
      await open('/home');
      // Gives a Firebase call time to happen; without it the count of 0 would prove nothing.
      await new Promise((settled) => setTimeout(settled));
      expect(firebase.log).toHaveBeenCalledTimes(views);
    },
  );
});

it('what a customer does with a product goes to the pixel and to Firebase', async () => {
  const analytics = await start(allOn);
  const coffee = { sku: '789', name: 'Café', getDiscountPrice: () => '12.50' };
  analytics.productEvent('RemoveFromCart', coffee, 'trackCustom');
  // The pixel gets the price as the string it was, '12.50', while Firebase gets the number 12.5.
  const told = { content_ids: '789', content_name: 'Café', value: '12.50', currency: 'BRL' };
  expect(pixelCommands().at(-1)).toEqual([
    'trackCustom',
    'RemoveFromCart',
    { ...told, content_type: 'product' },
  ]);
  await vi.waitFor(() =>
    expect(firebase.log).toHaveBeenCalledWith('remove_from_cart', {
      value: 12.5,
      currency: 'BRL',
      items: [{ item_id: '789', item_name: 'Café', price: 12.5 }],
    }),
  );
});

describe('the code of a reset link', () => {
  const link = '/auth/reset-password?code=s3cret';
  // Joins all that the trackers were told into one text, so the code is found wherever it might
  // turn up.
  const told = () =>
    JSON.stringify([googleCommands(), pixelCommands(), page.csdp?.q, firebase.log.mock.calls]);

  it.each([{ phone: true }, { phone: false }])(
    'starts no tracker until it is left, on the phone $phone',
    async ({ phone }) => {
      // The document itself starts at the link, so the code is in the address before the router
      // has done anything.
      const analytics = await start(allOn, { phone, path: link });
      await open(link);
      analytics.setClearSaleSessionId('s-1');
      analytics.pixelEvent('Search');
      expect(scripts()).toEqual([]);
      expect(firebase.log).not.toHaveBeenCalled();

      // Leaving the link starts the trackers. They subscribe while this navigation is being
      // announced and so miss it, which is why only /home counts as a page view.
      await open('/');
      await open('/home');
      // The same id as before works now, because the earlier call could not use it and did not
      // store it.
      analytics.setClearSaleSessionId('s-1');
      expect(scripts()).toHaveLength(3);
      expect(googleEvents()).toHaveLength(1);
      expect(told()).not.toContain('s3cret');
    },
  );

  it('is gone when the customer comes back to the page', async () => {
    await start({}, { path: link });
    await open(link);
    const address = TestBed.inject(PlatformLocation);
    expect(address.href).toContain('s3cret');
    await open('/home');
    // The history entry itself has lost the query, so going back does not bring the code into a
    // page where trackers run.
    address.back();
    expect(address.href).toBe('https://loja.example/auth/reset-password');
  });

  it('is opened in a document of its own when trackers run already', async () => {
    await start(allOn);
    // Replaced so that the test document stays where it is; the test needs only the address that
    // would be opened.
    const load = vi.spyOn(TestBed.inject(TrackerScripts), 'openDocument').mockReturnValue();
    await open('/home');
    await open(link);
    // The router has not moved to the link, so running trackers can't read the code from the
    // address.
    expect(TestBed.inject(PlatformLocation).href).toBe('https://loja.example/home');
    expect(load).toHaveBeenCalledWith(link);
    expect(told()).not.toContain('s3cret');
  });
});

// Fraud checks and crash reports do not depend on the consent, so both must still work after a
// refusal.
it('stops everything but fraud checks and crash reports when the customer refuses', async () => {
  consent.ask.mockResolvedValue(false);
  const analytics = await start(allOn, { phone: true });
  await open('/home');
  analytics.firebaseEvent('login', { method: 'email/cpf' });
  analytics.setClearSaleSessionId('s-1');
  analytics.reportException('Falhou');
  await new Promise((settled) => setTimeout(settled));
  expect(scripts()).toEqual(['https://device.clearsale.com.br/p/fp.js']);
  expect(firebase.setEnabled.mock.calls).toEqual([[false]]);
  expect(firebase.log).not.toHaveBeenCalled();
  expect(crashes.send).toHaveBeenCalledWith('Falhou');
});

it('sends Firebase nothing when the shop has switched it off, however early the event', async () => {
  // Not awaited yet: start runs up to its first await, so the service exists but its settings have
  // not arrived.
  const starting = start({ disable_firebase: true });
  TestBed.inject(AnalyticsService).firebaseEvent('login');
  await starting;
  expect(firebase.log).not.toHaveBeenCalled();
});

it('ties the fingerprint to one visit at a time, as soon as it can', async () => {
  const starting = start(allOn);
  const analytics = TestBed.inject(AnalyticsService);
  // Comes before the app id is known, so nothing is installed and the id is not stored. Of the
  // three calls below, the first then installs, the second is a repeat and the third replaces the
  // visit.
  analytics.setClearSaleSessionId('s-1');
  await starting;
  for (const id of ['s-1', 's-1', 's-2']) analytics.setClearSaleSessionId(id);
  const sessions = page.csdp?.q.filter(([command]) => command === 'sessionid');
  expect(sessions).toEqual([
    ['sessionid', 's-1'],
    ['sessionid', 's-2'],
  ]);
  // The script of the first visit was removed when the second began.
  expect(document.querySelectorAll('#clearSaleScript')).toHaveLength(1);
});

// Empty, 0 and null parts are left out, so the last row keeps only its order id. The details of an
// ErrorResponse are joined by commas, and another error gives its message.
it.each([
  {
    report: [
      new ErrorResponse(400, [{ detail: 'A' }, { detail: 'B' }]),
      'ShoppingCartService - saveCart',
      12,
      '40',
    ],
    text: '[Location: ShoppingCartService - saveCart][User Id: 12][Cart Id: 40]A, B',
  },
  {
    report: [new TypeError('x is not a function'), 'CartPage'],
    text: '[Location: CartPage]x is not a function',
  },
  { report: ['Sem estoque', '', 0, null, '7'], text: '[Order Id: 7]Sem estoque' },
])('reports "$text"', async ({ report, text }) => {
  const analytics = await start({}, { phone: true });
  analytics.reportException(...(report as Parameters<AnalyticsService['reportException']>));
  expect(crashes.send).toHaveBeenCalledWith(text);
});
