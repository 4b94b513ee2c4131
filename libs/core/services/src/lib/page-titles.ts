import { inject, Injectable } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { TitleStrategy, type RouterStateSnapshot } from '@angular/router';
import type { ConfigGroups } from './config-groups';
import { QOVConfig } from './qov-config.service';

type Site = Partial<ConfigGroups['cms_core']>;

/** A page's title in the site's pattern. */
export function siteTitle(title: string, site: Site = {}): string {
  const name = site.site_title ?? '';
  const separator = site.site_title_separator ?? '';
  if (!site.site_title_placeholder) return `${title} ${separator} ${name}`;
  // Functions, since `replace` gives "$&" in a replacement text a meaning of its own.
  return site.site_title_placeholder
    .replace('${title}', () => title)
    .replace('${title_separator}', () => separator)
    .replace('${site_title}', () => name);
}

/** Titles the document at each navigation: by the name that the page has given itself, or else by its route. */
@Injectable({ providedIn: 'root' })
export class PageTitles extends TitleStrategy {
  private readonly title = inject(Title);
  private readonly config = inject(QOVConfig);
  private readonly names = new Map<string, string>();
  private address = '';

  override updateTitle(page: RouterStateSnapshot): void {
    this.address = page.url;
    const title = this.names.get(page.url) ?? this.buildTitle(page);
    // The routes of CMS pages have no title: these pages set it once they are loaded.
    if (title) this.show(title);
  }

  /** Names the page at an address, now and whenever it is shown again. */
  setName(address: string, name: string): void {
    this.names.set(address, name);
    if (address === this.address) this.show(name);
  }

  private show(title: string): void {
    this.title.setTitle(siteTitle(title, this.config.core_config?.cms_core));
  }
}
