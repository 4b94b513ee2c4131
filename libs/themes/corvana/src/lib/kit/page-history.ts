import { BrowserPlatformLocation, type LocationChangeListener } from '@angular/common';
import { Injectable } from '@angular/core';

/** Pages on the way to one end: what replaces the last of them takes the place of all. */
const FLOWS = [/^\/(welcome|auth)\b/, /^\/checkout(?!\/order-success)\b/];
const CONFIRMATION = /^\/checkout\/order-success\b/;
/** Pages without a cart to show once it is ordered. The confirmation may come late, when the customer is on another page. */
const ORDERED = /^\/(checkout(?!\/order-success)|home\/cart|shopping\/cart)\b/;

/** Browsers keep 50 entries. Fewer pages than that leave room for the overlays. */
const MOST_PAGES = 40;

/** How many entries may lie below the first page: a jump over several entries ends there, and not outside the app. */
const MOST_SPARE = 3;

interface Page {
  address: string;
  /** The state that the router keeps with the page. */
  state: RouterState | null;
}

interface RouterState {
  /** The router's number of the navigation that has opened the page. */
  navigationId?: number;
}

/** The state that the router gets with a `popstate`. It hands it back when it has opened the page. */
export interface Return {
  page: Page;
  isForward: boolean;
}

/** The state of an entry in the browser's history. */
interface Entry {
  /** The nearest page is the last. */
  earlier: Page[];
  page: Page;
  /** The nearest page is the first. */
  later: Page[];
  /** How many entries of the app lie below this one. */
  position: number;
}

/**
 * Knows to which pages "back" and "forward" lead. A browser can't remove entries from its history, so here they only
 * count the steps: the entry to which the user comes gets the address of the page that is due, before the router reads it.
 */
@Injectable({ providedIn: 'root' })
export class PageHistory extends BrowserPlatformLocation {
  private readonly current: Entry = {
    earlier: [],
    page: { address: this.address, state: null },
    later: [],
    position: 0,
    // Known after a reload.
    ...(super.getState() as Partial<Entry> | null),
  };
  private overlays = 0;
  /** The page that the router shows: the current one may still be loading. */
  private shown?: Page;
  /** The page that the router was last told to open by a `popstate`. */
  private due?: Page;

  /** Whether the user is returning by the app's own buttons: "back" then skips the page that they leave. */
  isReturning = false;
  /** Called when "back" has left the entries of this many overlays. */
  closeOverlays?: (count: number) => void;

  /**
   * The address of the page to which "back" leads; undefined if it leaves the app. "Voltar" needs it after a reload or a
   * new sign-in, when Ionic has no page to go back to.
   */
  get below(): string | undefined {
    return this.current.earlier.at(-1)?.address;
  }

  override getState(): unknown {
    return this.current.page.state;
  }

  override pushState(state: unknown, title: string, address: string): void {
    if (this.isReturning) return this.replaceState(state, title, address);
    const { current } = this;
    current.earlier = [...current.earlier, current.page].slice(-MOST_PAGES);
    this.shown = current.page = { address, state: state as RouterState };
    const spare = current.position - current.earlier.length - this.overlays;
    if (spare < MOST_SPARE || current.later.length) this.addEntry();
    else this.keep();
  }

  override replaceState(state: unknown, _title: string, address: string): void {
    const { page: returned, isForward: _, ...own } = (state ?? {}) as RouterState & Partial<Return>;
    // The router, which has opened no page yet, gives up the address of the first. A reload needs it.
    if (own.navigationId === -1) return;
    let page = returned ?? this.current.page;
    if (!returned && address !== page.address) {
      // The router restores the address of the page in sight when another one could not be opened.
      if (this.shown && own.navigationId === this.shown.state?.navigationId) page = this.shown;
      else this.leavePage(address);
    }
    this.shown = Object.assign(page, { address, state: own });
    // The user may have gone on before the router has opened the page.
    if (!returned || page === this.due) this.moveTo(page);
    this.keep();
  }

  override onPopState(tellRouter: LocationChangeListener): VoidFunction {
    return super.onPopState(({ type }) => {
      const { length } = this.current.earlier;
      if (!this.follow()) return;
      const { page, earlier } = this.current;
      this.due = page;
      const way: Return = { page, isForward: earlier.length > length };
      tellRouter({ type, state: { ...page.state, ...way } });
    });
  }

  /** Gives each overlay over the page an entry, which "back" leaves in place of the page. */
  cover(overlays: number): void {
    this.overlays = overlays;
    // Over the first page, an overlay may open before the router has stored anything in that page's entry.
    if (!super.getState()) this.keep();
    while (this.current.position < this.current.earlier.length + overlays) this.addEntry();
  }

  /** Lets "back" leave the app from the page that replaces the current one. */
  forgetOthers(): void {
    this.current.earlier = [];
    this.current.later = [];
  }

  /** Puts a page to which the user returns into the current entry, for a reload. */
  returnTo(address: string): void {
    this.isReturning = true;
    this.replaceState(null, '', address);
  }

  private get address(): string {
    return this.pathname + this.search + this.hash;
  }

  private addEntry(): void {
    this.current.position++;
    this.current.later = [];
    super.pushState(this.current, '', this.current.page.address);
  }

  private keep(): void {
    super.replaceState(this.current, '', this.current.page.address);
  }

  private get pages(): Page[] {
    const { earlier, page, later } = this.current;
    return [...earlier, page, ...later];
  }

  private moveTo(page: Page): void {
    const { current, pages } = this;
    const place = pages.indexOf(page);
    current.page = page;
    if (place < 0) return;
    current.earlier = pages.slice(0, place);
    current.later = pages.slice(place + 1);
  }

  /** Removes the current page, and those that the next one makes obsolete. */
  private leavePage(next: string): void {
    const { current } = this;
    const flow = CONFIRMATION.test(next) ? ORDERED : FLOWS.find((pages) => pages.test(current.page.address));
    if (flow && !flow.test(next)) {
      const withoutFlow = (pages: Page[]) =>
        pages
          .filter(({ address }) => !flow.test(address))
          // The pages before and after the flow may be the same one: "back" must not lead there twice.
          .filter(({ address }, place, left) => address !== left[place - 1]?.address);
      current.earlier = withoutFlow(current.earlier);
      current.later = withoutFlow(current.later);
    }
    const place = current.earlier.map(({ address }) => address).lastIndexOf(next);
    if (place >= 0 && (this.isReturning || place === current.earlier.length - 1))
      current.earlier.length = place;
    if (current.later[0]?.address === next) current.later.shift();
    this.isReturning = false;
  }

  /** Moves to the page that is due at the browser's entry. Returns whether that is another one. */
  private follow(): boolean {
    this.isReturning = false;
    const { current, overlays, address } = this;
    const { page, earlier } = current;
    let { position } = (super.getState() ?? {}) as Partial<Entry>;
    if (position === undefined) {
      // The browser has added or replaced the entry itself, for a link to a place in the page.
      const isNew = address !== page.address;
      if (isNew) current.later = [{ address, state: null }];
      position = current.position + Number(isNew);
    }
    let steps = position - current.position;
    current.position = position;
    const isBack = steps < 0;
    if (isBack && overlays && (-steps <= overlays || !earlier.length)) {
      this.overlays = Math.max(0, overlays + steps);
      this.keep();
      this.closeOverlays?.(-steps);
      return false;
    }
    if (isBack) steps += overlays;
    const { pages } = this;
    this.moveTo(pages[Math.max(0, earlier.length + steps)] ?? pages.at(-1)!);
    this.keep();
    const hasMoved = current.page !== page;
    if (hasMoved) this.overlays = 0;
    // No page is left: the entries below are passed until the app is left, or until the lowest if it was opened first.
    else if (isBack) this.back();
    return hasMoved;
  }
}
