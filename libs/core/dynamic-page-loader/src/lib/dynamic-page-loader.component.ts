import {
  ChangeDetectorRef,
  Component,
  DestroyRef,
  inject,
  signal,
  viewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { PageModel } from '@qov/core/cms';
import { whyFailed } from '@qov/core/data';
import { ClientUserService, QOVConfig, SEOService } from '@qov/core/services';
import { filter, first } from 'rxjs';
import { ContentViewer } from './content-viewer/content-viewer.component';
import { PageFinder, type PageOpening } from './page-finder.service';

const NOT_FOUND = '<qov-error-404></qov-error-404>';

/** Shows the CMS page of an address as soon as it arrives. Themes extend this class with a template of their own. */
@Component({
  selector: 'lumadrin-dynamic-page-loader',
  imports: [ContentViewer],
  encapsulation: ViewEncapsulation.None,
  template: `
    <qov-content-viewer class="header" [content]="header()" />
    <qov-content-viewer class="body" [content]="content()" />
    <qov-content-viewer class="footer" [content]="footer()" />
  `,
})
export class CoreDynamicPageLoaderComponent {
  protected readonly pages = inject(PageFinder);
  protected readonly destroyRef = inject(DestroyRef);
  private readonly config = inject(QOVConfig);
  private readonly seo = inject(SEOService);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly viewers = viewChildren(ContentViewer);

  readonly content = signal('');
  readonly header = signal('');
  readonly footer = signal('');
  /** Whether to show the loading page: the first request is running, and there is no earlier version to show. */
  protected readonly loading = signal(true);
  /** Whether to show the connection error: there is no content, and another request may succeed. */
  protected readonly failed = signal(false);

  /**
   * The page's address. It can differ from the router's when the page is requested again, because other screens
   * may cover it.
   */
  protected address = '';
  protected page?: PageModel;
  /** The id of the heading that the address links to, until the page has been scrolled there. */
  private heading?: string | null;
  private asked = 0;
  private shown = 0;

  constructor() {
    inject(ActivatedRoute)
      .data.pipe(takeUntilDestroyed())
      .subscribe(({ page }) => page && this.enter(page));
    inject(ClientUserService)
      .clientCookieChange.pipe(takeUntilDestroyed())
      .subscribe(() => void this.reloadPage());
  }

  private enter({ address, heading, seen, answer }: PageOpening): void {
    // Coming back to the same page keeps its scroll position.
    if (address !== this.address) this.heading = heading;
    this.address = address;
    // Drops the answers to earlier requests: they may be for another address.
    this.shown = ++this.asked;
    if (seen) void this.loadPagesContent(seen);
    void this.follow(answer);
  }

  /** Requests the page again. Resolves when the answer is on the screen. */
  reloadPage(): Promise<void> {
    return this.follow(this.pages.find(this.address).catch((failure: unknown) => failure));
  }

  private async follow(asked: Promise<unknown>): Promise<void> {
    const number = ++this.asked;
    const answer = await asked;
    if (number < this.shown || answer === this.page) return;
    if (answer instanceof PageModel || whyFailed(answer).isNotFound) this.shown = number;
    await this.loadPagesContent(answer);
  }

  /** Shows a page, or why there is none. A temporary failure keeps the page that is already shown. */
  async loadPagesContent(answer: unknown): Promise<void> {
    this.header.update((html) => this.config.current_header?.getContent() ?? html);
    this.footer.update((html) => this.config.current_footer?.getContent() ?? html);
    if (answer instanceof PageModel) {
      this.page = answer;
      this.content.set(answer.getContent() ?? '');
      this.describe(answer);
    } else if (whyFailed(answer).isNotFound) {
      this.page = undefined;
      this.content.set(NOT_FOUND);
      this.describe('Página não encontrada');
    } else if (!this.content()) {
      this.describe('Erro de conexão');
    }
    this.loading.set(false);
    this.failed.set(!(answer instanceof PageModel) && !this.content());
    await this.render();
  }

  /** Resolves when the header, the body and the footer have been built. */
  private async render(): Promise<void> {
    // `enter` can run in the constructor, where the component has no view to update yet.
    await Promise.resolve();
    if (this.destroyRef.destroyed) return;
    // Covered pages are not checked for changes by themselves.
    this.changes.detectChanges();
    await Promise.all(this.viewers().map((viewer) => viewer.built));
    if (this.page && this.heading) {
      for (const viewer of this.viewers()) viewer.scrollTo(this.heading);
      this.heading = undefined;
    }
    window.dispatchEvent(new Event('qov.pageChange'));
  }

  private describe(page: PageModel | string): void {
    this.seo.onSeoReadyChanges
      .pipe(filter(Boolean), first(), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        // A covered page must not change the title of the screen above it.
        if (!this.pages.isShown(this.address)) return;
        if (typeof page === 'string') return this.seo.setTitle(page);
        this.seo.setTitleByPage(page);
        this.seo.createMetaByPage(page);
      });
  }
}
