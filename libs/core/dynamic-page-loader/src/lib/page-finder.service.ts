import { inject, Injectable } from '@angular/core';
import { PRIMARY_OUTLET, Router, type UrlSegment } from '@angular/router';
import { chosenWarehouseId, whyFailed } from '@qov/core/data';
import { QOVConfig, type CmsPage as PageModel } from '@qov/core/services';

/** The data for the screen of a CMS page. */
export interface PageOpening {
  address: string;
  /** The id of the heading that the address links to. */
  heading: string | null;
  /** The page as the server last sent it, if it was requested before. */
  seen?: PageModel;
  /** Resolves to the page as the server has it now, or to the error. Never rejects. */
  answer: Promise<unknown>;
}

/** Finds CMS pages by the app's addresses, and remembers them so that the next visit need not wait. */
@Injectable({ providedIn: 'root' })
export class PageFinder {
  private readonly config = inject(QOVConfig);
  private readonly router = inject(Router);
  private readonly seen = new Map<string, PageModel>();
  private readonly underWay = new Map<string, Promise<PageModel>>();
  /** Requests sent before the first page opens. Dropped then, because later pages need a current answer. */
  private prepared? = new Map<string, Promise<PageModel>>();

  /** Requests the page. Calls during a running request share its answer. */
  find(address: string): Promise<PageModel> {
    const key = this.keyOf(address);
    let answer = this.underWay.get(key);
    if (!answer) {
      answer = this.ask(key, this.segmentsOf(address));
      this.underWay.set(key, answer);
      // The page that `prepare` requests may never be opened: then no other code handles the error.
      answer.catch(() => {});
    }
    return answer;
  }

  private async ask(key: string, segments?: UrlSegment[]): Promise<PageModel> {
    try {
      const page = await (segments ? this.config.getPage(segments) : this.config.getHome());
      this.seen.set(key, page);
      return page;
    } catch (failure) {
      if (whyFailed(failure).isNotFound) this.seen.delete(key);
      throw failure;
    } finally {
      this.underWay.delete(key);
    }
  }

  /** For a screen that opens without waiting: the page as last seen, and the running request for the current one. */
  open(address: string): PageOpening {
    const key = this.keyOf(address);
    const answer = this.prepared?.get(key) ?? this.find(address);
    this.prepared = undefined;
    return {
      address,
      heading: this.router.parseUrl(address).fragment,
      seen: this.seen.get(key),
      answer: answer.catch((failure: unknown) => failure),
    };
  }

  /** Requests the page with which the app is about to start. */
  prepare(address: string): void {
    this.prepared?.set(this.keyOf(address), this.find(address));
  }

  /** Whether the page is the one that the server last sent for the address and the store that is chosen now. */
  isCurrent(address: string, page: PageModel | undefined): boolean {
    return page !== undefined && this.seen.get(this.keyOf(address)) === page;
  }

  /** Whether the router shows the address, and no other page lies over it. */
  isShown(address: string): boolean {
    return this.keyOf(address) === this.keyOf(this.router.url);
  }

  /**
   * The key of a page: its path without query and fragment, and the chosen store, because each store may have
   * its own page.
   */
  private keyOf(address: string): string {
    return [chosenWarehouseId(), ...(this.segmentsOf(address) ?? [])].join('/');
  }

  private segmentsOf(address: string): UrlSegment[] | undefined {
    return this.router.parseUrl(address).root.children[PRIMARY_OUTLET]?.segments;
  }
}
