import { HttpClient } from '@angular/common/http';
import { computed, inject, Injectable, signal } from '@angular/core';
import { pathSegment, type ModelClass, type Query } from '@qov/core/data';
import type { Theme } from '@qov/core/interfaces';
import { firstValueFrom, ReplaySubject } from 'rxjs';
import type { CmsPage } from './cms-page';
import type { ConfigGroups } from './config-groups';
import { BrevaneDataStore } from './data-store/brevane-data-store';

/** The answer of `core_init`, which the app needs before it shows anything. */
export interface StartDocument {
  theme?: Omit<Theme, 'data'> | null;
  locale_list?: string[] | null;
  locale_active?: string | null;
  core_config?: Partial<ConfigGroups> | null;
  website?: Website | null;
}

interface Website {
  protocol: string;
  domain: string;
}

/** A public request leaves without the sign-in token. */
const PUBLIC = { Authorization: 'none' };

/** After this time without an answer, the app shows a failure with a button that starts it anew. */
const START_TIMEOUT_MS = 45_000;

const LOGO_PLACEHOLDER = '/assets/imgs/logo-placeholder.svg';

/** The server's settings, asked for once, and its CMS pages. */
@Injectable({ providedIn: 'root' })
export class QOVConfig {
  private readonly http = inject(HttpClient);
  private readonly store = inject(BrevaneDataStore);

  isMobile = false;
  init_url = '/api/core_init/';
  get_home_url = '/api/cms/page/get_home/';
  get_mobile_home_url = '/api/cms/page/get_mobile_home/';
  get_page_url = '/api/cms/page/#path#/get_page';
  /** The blocks that come with a page. */
  include = 'header,footer,layout';
  page_fields =
    'header,footer,layout,title,slug,content,is_searchable,seo_title,seo_description,created,updated,is_home';

  data?: StartDocument;
  theme?: Theme;
  locale_list?: string[];
  locale_active?: string;
  website?: Website;
  current_page?: CmsPage;
  current_header?: CmsPage['header'];
  current_footer?: CmsPage['header'];

  private readonly configGroups = signal<Partial<ConfigGroups> | undefined>(undefined);
  /** For screens that show them; undefined until they are loaded. Guards and actions await `getCoreConfig`. */
  readonly storeSettings = computed(() => {
    const groups = this.configGroups();
    return groups && (groups.store_manager_config ?? {});
  });

  private readonly loaded = new ReplaySubject<StartDocument>(1);
  private request?: Promise<StartDocument>;

  get core_config(): Partial<ConfigGroups> | undefined {
    return this.configGroups();
  }

  set core_config(groups: Partial<ConfigGroups> | undefined) {
    this.configGroups.set(groups);
  }

  get loading(): boolean {
    return !!this.request;
  }

  /** The start-up document. Calls during the request share its answer or failure. */
  QOVInit(isMobile = false): Promise<StartDocument> {
    if (isMobile) {
      this.isMobile = true;
      this.include = 'layout';
    }
    if (this.data) return Promise.resolve(this.data);
    return (this.request ??= this.load().finally(() => (this.request = undefined)));
  }

  populateQOVConfig({ theme, locale_list, locale_active, core_config, website }: StartDocument): void {
    if (theme) this.setTheme(theme);
    if (locale_list) this.setLocaleList(locale_list);
    if (locale_active) this.setCurrentLocale(locale_active);
    if (core_config) this.setCoreConfig(core_config);
    if (website) this.setWebsiteConfig(website);
  }

  /** The group of that name; one without any key when the server has none. */
  async getCoreConfig<Name extends keyof ConfigGroups>(name: Name): Promise<ConfigGroups[Name]> {
    if (!this.core_config?.[name]) await this.QOVInit();
    const group = this.core_config?.[name];
    if (group) return group;
    console.error(`Core config ${name} not found`);
    return [] as ConfigGroups[Name];
  }

  setCoreConfig(groups: Partial<ConfigGroups>): void {
    this.core_config = groups;
  }

  setWebsiteConfig(website: Website): void {
    this.website = website;
  }

  setTheme(theme: Omit<Theme, 'data'>): void {
    const { name, slug, module, version, parent_theme } = theme;
    this.theme = { name, slug, module, version, parent_theme, data: theme };
  }

  setLocaleList(codes: string[]): void {
    this.locale_list = codes;
  }

  getLocaleList(): string[] | undefined {
    return this.locale_list;
  }

  setCurrentLocale(code: string): void {
    this.locale_active = code;
  }

  getCurrentLocale(): string | undefined {
    return this.locale_active;
  }

  /** The public website's address, with a slash at its end. */
  getBaseWebsiteURL(): string {
    return `${this.website?.protocol}://${this.website?.domain}/`;
  }

  async getLogoLink(is_dark = false, is_large = false): Promise<string> {
    await this.QOVInit();
    const logos = this.core_config?.cms_core ?? {};
    const [large, normal] = is_dark
      ? [logos.default_logo_dark_large, logos.default_logo_dark]
      : [logos.default_logo_large, logos.default_logo];
    const logo = (is_large && large) || normal;
    if (logo?.startsWith('http')) return logo;
    return logo && this.website ? this.getBaseWebsiteURL().slice(0, -1) + logo : LOGO_PLACEHOLDER;
  }

  async getHome(): Promise<CmsPage> {
    const page = await this.findPage(this.isMobile ? this.get_mobile_home_url : this.get_home_url);
    page.setHome();
    return this.remember(page);
  }

  /** The page at a path of the app, given by the segments of its address. */
  async getPage(path: readonly { path: string }[]): Promise<CmsPage> {
    const segments = path.map((segment) => pathSegment(segment.path)).join('|');
    return this.remember(await this.findPage(this.get_page_url.replace('#path#', () => segments)));
  }

  private get pageModel(): ModelClass<CmsPage> {
    const model = this.store.modelOfType('Page');
    if (!model) throw new Error('No model is registered as "Page"');
    return model as ModelClass<CmsPage>;
  }

  private async load(): Promise<StartDocument> {
    const { data } = await firstValueFrom(
      this.http.get<{ data: StartDocument }>(this.init_url, { headers: PUBLIC, timeout: START_TIMEOUT_MS }),
    );
    this.populateQOVConfig(data);
    this.data = data;
    this.loaded.next(data);
    return data;
  }

  private findPage(url: string): Promise<CmsPage> {
    const query: Query = { include: this.include, fields: this.page_fields };
    return firstValueFrom(this.store.findRecord(this.pageModel, null, query, PUBLIC, url));
  }

  private remember(page: CmsPage): CmsPage {
    this.current_page = page;
    this.current_header = page.header;
    this.current_footer = page.footer;
    return page;
  }

  // This app doesn't use the members below.

  plugins?: unknown[];
  readonly completeLoadingQovInit = this.loaded.asObservable();

  getTheme(): Theme | undefined {
    return this.theme;
  }

  getThemePath(): string {
    return `@qov/themes/${this.theme?.slug}#${this.theme?.module}`;
  }

  getPlugins(): unknown[] | undefined {
    return this.plugins;
  }

  /** The page that the shop wrote for an error code; an empty one when there is none. */
  async getErrorPage(code: string): Promise<CmsPage> {
    const query = { slug: code, include: this.include };
    const [page] = (await firstValueFrom(this.store.findAll(this.pageModel, query, PUBLIC))).getModels();
    return page ? this.remember(page) : this.store.createRecord(this.pageModel);
  }
}
