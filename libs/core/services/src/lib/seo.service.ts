/*
 * Writes the title, metas, canonical link and favicon into the document's head. The site's
 * settings are requested when the service is created, and titles draw on them, so callers should
 * wait for `onSeoReadyChanges` before setting one. Metas belong to a single page: each is recorded
 * in `pageMetas` when added and removed before the next page's are written. The two links are
 * created once and kept.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Meta, Title, type MetaDefinition } from '@angular/platform-browser';
import { ReplaySubject } from 'rxjs';
import type { CmsPage } from './cms-page';
import type { ConfigGroups } from './config-groups';
import { siteTitle } from './page-titles';
import { QOVConfig } from './qov-config.service';

const DESCRIPTION_LENGTH = 180;

/** Keeps the document's head in step with the CMS page on screen. */
@Injectable({ providedIn: 'root' })
export class SEOService {
  private readonly document = inject(DOCUMENT);
  private readonly title = inject(Title);
  private readonly meta = inject(Meta);
  private readonly config = inject(QOVConfig);
  /**
   * Replays its value, so whoever subscribes after loading is told as well.
   */
  private readonly seoReady = new ReplaySubject<boolean>(1);

  cms_core?: ConfigGroups['cms_core'];
  isReady = false;
  /** Emits true once the site's settings have loaded. */
  readonly onSeoReadyChanges = this.seoReady.asObservable();
  /**
   * Only elements that this service has added; `resetPageMetas` removes everything in here.
   */
  pageMetas: HTMLMetaElement[] = [];
  linkCanonical?: HTMLLinkElement;
  linkFavicon?: HTMLLinkElement;

  constructor() {
    this.config.getCoreConfig('cms_core').then(
      (group) => {
        // Set before the event goes out, since subscribers may set a title at once and that reads
        // the group.
        this.cms_core = group;
        this.isReady = true;
        this.seoReady.next(true);
        this.setFavicon();
      },
      () => {
        // Without its settings the app does not start, and the start-up itself shows the failure.
      },
    );
  }

  setCmsCore(group: ConfigGroups['cms_core']): void {
    this.cms_core = group;
  }

  setFavicon(): void {
    if (this.linkFavicon) return;
    const icon = this.setting('favicon');
    // Without an icon in the settings the link gets no `href` at all.
    this.linkFavicon = this.addLink({
      rel: 'shortcut icon',
      type: 'image/x-icon',
      ...(icon && { href: icon }),
    });
  }

  setTitle(title: string): void {
    // Overrides the site's pattern for this title only, on a copy; `cms_core` itself stays
    // unchanged.
    this.title.setTitle(siteTitle(title, { ...this.cms_core, site_title_placeholder: '' }));
  }

  setTitleByPage(page: CmsPage): void {
    // The home page would otherwise carry its own title beside the site's. A `seo_title` takes the
    // normal way below.
    if (page.is_home && !page.seo_title) return this.title.setTitle(this.setting('site_title'));
    this.title.setTitle(siteTitle(page.seo_title || page.title, this.cms_core));
  }

  createMetaByPage(page: CmsPage): void {
    // Comes before the early return, so that a page hidden from search engines also loses the
    // metas of the page before.
    this.resetPageMetas();
    if (!page.is_searchable) return this.addPageMetaTag({ name: 'robots', content: 'NOINDEX, NOFOLLOW' });
    const description = page.seo_description || describe(page.content);
    this.addNamed([
      ['robots', 'INDEX, FOLLOW'],
      ['HandheldFriendly', 'True'],
      ['MobileOptimized', '320'],
      ['description', description],
      ['og:description', description],
    ]);
    this.setCanonicalURL(page.slug);
    const locale = this.config.getCurrentLocale() ?? '';
    // The active locale is no alternative to itself: with "pt-br" active, the list "pt-br", "en"
    // leaves "en".
    const others = (this.config.getLocaleList() ?? []).filter((other) => other !== locale);
    this.addNamed([['og:locale', locale], ...others.map((other) => ['og:locale:alternate', other] as const)]);
  }

  addPageMetaTag(definition: MetaDefinition): void {
    // `true` forces a new element: `resetPageMetas` must not remove one that came with the document.
    const element = this.meta.addTag(definition, true);
    if (element) this.pageMetas.push(element);
  }

  resetPageMetas(): void {
    // `reverse` changes the array in place, which does no harm because the next line replaces it.
    for (const element of this.pageMetas.reverse()) this.meta.removeTagElement(element);
    this.pageMetas = [];
  }

  /**
   * Adds a new `og:url` at each call, so a second call without `resetPageMetas` in between leaves
   * two of them.
   */
  setCanonicalURL(slug: string): void {
    const address = this.config.getBaseWebsiteURL() + slug;
    this.linkCanonical ??= this.addLink({ rel: 'canonical' });
    this.linkCanonical.setAttribute('href', address);
    // Open Graph's `property` is used here, whereas `addNamed` writes its entries under `name`.
    this.addPageMetaTag({ property: 'og:url', content: address });
  }

  private setting(key: 'favicon' | 'site_title'): string {
    return this.cms_core?.[key] ?? '';
  }

  private addNamed(metas: (readonly [name: string, content: string])[]): void {
    for (const [name, content] of metas) this.addPageMetaTag({ name, content });
  }

  private addLink(attributes: Record<string, string>): HTMLLinkElement {
    const link = this.document.createElement('link');
    for (const [name, value] of Object.entries(attributes)) link.setAttribute(name, value);
    return this.document.head.appendChild(link);
  }
}

/** The beginning of a page's text. */
function describe(html: string | null | undefined): string {
  // A parsed document of its own runs no script and loads no picture.
  const { body } = new DOMParser().parseFromString(html ?? '', 'text/html');
  // Markup often leaves line breaks and indentation between elements; "de  \n semana" becomes "de
  // semana". A single line break is kept.
  const text = (body.textContent ?? '').replace(/\s{2,}/g, ' ').trim();
  // The dots come on top of the limit, so a shortened text has 183 characters.
  return text.length > DESCRIPTION_LENGTH ? `${text.slice(0, DESCRIPTION_LENGTH)}...` : text;
}
