/*
 * Checks the titles and metas that `SEOService` writes into the test's real document. `QOVConfig`
 * is replaced by an object with fixed locales and website, so a test varies only the `cms_core`
 * group that it hands to `start`.
 */
import { TestBed } from '@angular/core/testing';
import type { PageModel } from '@qov/core/cms';
import { QOVConfig } from './qov-config.service';
import { SEOService } from './seo.service';

const site = { site_title: 'Loja', site_title_separator: '|' };
/**
 * Single quotes keep each `${...}` as plain text: they are marks for the service to fill in, not
 * template expressions.
 */
const pattern = { ...site, site_title_placeholder: '${title}, ${title}: ${title_separator} ${site_title}' };

let seo: SEOService;

async function start(group: object): Promise<void> {
  TestBed.configureTestingModule({
    providers: [
      {
        provide: QOVConfig,
        useValue: {
          getCoreConfig: async () => group,
          getBaseWebsiteURL: () => 'https://loja.example/',
          getCurrentLocale: () => 'pt-br',
          getLocaleList: () => ['pt-br', 'en'],
        },
      },
    ],
  });
  seo = TestBed.inject(SEOService);
  // The settings arrive in a later microtask, and titles set before that would lack them.
  await new Promise((ready) => seo.onSeoReadyChanges.subscribe(ready));
}

// The document outlives each test, and so would the elements that the service has added.
beforeEach(() => (document.head.innerHTML = ''));

const page = (members: Partial<PageModel>) =>
  ({ title: 'Ofertas', slug: 'ofertas', is_searchable: true, ...members }) as PageModel;

// A home page without `seo_title` shows the site's title alone, even where a pattern is set. In
// the last row "$&" must come out literally, though `String.replace` gives it a meaning in a
// replacement text, and only the first `${title}` is filled in.
it.each([
  { group: site, shown: page({}), title: 'Ofertas | Loja' },
  { group: site, shown: page({ seo_title: 'Preços' }), title: 'Preços | Loja' },
  { group: pattern, shown: page({ is_home: true }), title: 'Loja' },
  { group: site, shown: page({ is_home: true, seo_title: 'Início' }), title: 'Início | Loja' },
  { group: pattern, shown: page({ title: '$& mais' }), title: '$& mais, ${title}: | Loja' },
])('titles the page "$title"', async ({ group, shown, title }) => {
  await start(group);
  seo.setTitleByPage(shown);
  expect(document.title).toBe(title);
});

const metas = () =>
  Array.from(document.querySelectorAll('meta'), (meta) => [
    meta.getAttribute('name') ?? meta.getAttribute('property'),
    meta.content,
  ]);

it('describes each page to search engines and forgets the one before', async () => {
  await start({});
  seo.createMetaByPage(page({ seo_description: 'Do dia' }));
  expect(metas()).toEqual([
    ['robots', 'INDEX, FOLLOW'],
    ['HandheldFriendly', 'True'],
    ['MobileOptimized', '320'],
    ['description', 'Do dia'],
    ['og:description', 'Do dia'],
    ['og:url', 'https://loja.example/ofertas'],
    ['og:locale', 'pt-br'],
    ['og:locale:alternate', 'en'],
  ]);
  seo.createMetaByPage(page({ slug: 'carrinho', is_searchable: false }));
  // All metas of the searchable page are gone, not just its `robots`.
  expect(metas()).toEqual([['robots', 'NOINDEX, NOFOLLOW']]);
  const canonical = document.querySelector<HTMLLinkElement>('link[rel=canonical]');
  expect(canonical?.href).toBe('https://loja.example/ofertas');
});

// Runs of two or more white-space characters become one space, while the single line break after
// "Fim" stays. A text of 180 characters is kept whole; one of 181 loses its last character and
// gains three dots.
it.each([
  { content: '<h1>Fim</h1>\n<p>de  \n semana</p>', description: 'Fim\nde semana' },
  { content: `<p>${'a'.repeat(180)}</p>`, description: 'a'.repeat(180) },
  { content: `<p>${'a'.repeat(181)}</p>`, description: `${'a'.repeat(180)}...` },
])('describes a page by its text', async ({ content, description }) => {
  await start({});
  seo.createMetaByPage(page({ content }));
  expect(metas()).toContainEqual(['description', description]);
});
