import { BrowserPlatformLocation, type LocationChangeListener } from '@angular/common';
import { Injectable } from '@angular/core';

/** Pages on the way to one end: what replaces the last of them takes the place of all. */
const FLOWS = [/^\/(welcome|auth)\b/, /^\/checkout(?!\/order-success)\b/];

const flowOf = (address: string) => FLOWS.find((flow) => flow.test(address));

/** Browsers keep 50 entries. Fewer pages than that leave room for the overlays. */
const MOST_PAGES = 40;

/** How many entries may lie below the first page: a jump over several entries ends there, and not outside the app. */
const MOST_SPARE = 3;

interface Page {
  address: string;
  /** What the router keeps with the page. */
  state: unknown;
}

/** What each entry of the browser's history holds, for a reload. */
interface Entry {
  earlier: Page[];
  page: Page;
  later: Page[];
  position: number;
}

/**
 * Knows to which pages "back" and "forward" lead. A browser can't remove entries from its history, so here they only
 * count the steps: the entry to which the user comes gets the address of the page that is due, before the router reads it.
 */
@Injectable({ providedIn: 'root' })
export class PageHistory extends BrowserPlatformLocation {
  /** The nearest one is the last. */
  private earlier: Page[];
  private page: Page;
  /** The nearest one is the first. */
  private later: Page[];
  /** How many entries of the app lie below the current one. */
  private position: number;
  private overlays = 0;

  /** Whether the next page is one to which the user returns by the app's own buttons: "back" then skips the current one. */
  isReturning = false;
  /** Called when "back" has left the entries of this many overlays. */
  closeOverlays?: (count: number) => void;

  constructor() {
    super();
    // After a reload, the entry still has them.
    const {
      earlier = [],
      page = { address: this.address, state: null },
      later = [],
      position = 0,
    } = this.entry;
    this.earlier = earlier;
    this.page = page;
    this.later = later;
    this.position = position;
  }

  override getState(): unknown {
    return this.page.state;
  }

  override pushState(state: unknown, title: string, address: string): void {
    if (this.isReturning) return this.replaceState(state, title, address);
    this.earlier = [...this.earlier, this.page].slice(-MOST_PAGES);
    this.page = { address, state };
    const spare = this.position - this.earlier.length - this.overlays;
    if (spare < MOST_SPARE || this.later.length) this.addEntry();
    else this.keep();
  }

  override replaceState(state: unknown, _title: string, address: string): void {
    if (address !== this.page.address) this.leavePage(address);
    this.page = { address, state };
    this.keep();
  }

  override onPopState(tellRouter: LocationChangeListener): VoidFunction {
    return super.onPopState(({ type }) => {
      if (this.follow()) tellRouter({ type, state: this.page.state });
    });
  }

  /** Gives each overlay over the page an entry, which "back" leaves in place of the page. */
  cover(overlays: number): void {
    this.overlays = overlays;
    while (this.position < this.earlier.length + overlays) this.addEntry();
  }

  /** From the current page, and from one that replaces it, "back" leaves the app. */
  forgetOthers(): void {
    this.earlier = [];
    this.later = [];
    this.keep();
  }

  private get entry(): Partial<Entry> {
    return super.getState() ?? {};
  }

  private get address(): string {
    return this.pathname + this.search + this.hash;
  }

  private addEntry(): void {
    this.position++;
    this.later = [];
    super.pushState(this.asEntry(), '', this.page.address);
  }

  private keep(): void {
    super.replaceState(this.asEntry(), '', this.page.address);
  }

  private asEntry(): Entry {
    const { earlier, page, later, position } = this;
    return { earlier, page, later, position };
  }

  /** Removes the current page, and those that the new one makes obsolete. */
  private leavePage(next: string): void {
    const flow = flowOf(this.page.address);
    if (flow && flow !== flowOf(next)) {
      const isOutside = ({ address }: Page) => flowOf(address) !== flow;
      this.earlier = this.earlier.filter(isOutside);
      this.later = this.later.filter(isOutside);
    }
    const place = this.earlier.map(({ address }) => address).lastIndexOf(next);
    if (place >= 0 && (this.isReturning || place === this.earlier.length - 1)) this.earlier.length = place;
    if (this.later[0]?.address === next) this.later.shift();
    this.isReturning = false;
  }

  /** Returns the position of an entry that the browser has added itself, for a link to a place in the page. */
  private join(): number {
    const { address, position } = this;
    if (address === this.page.address) return position;
    this.later = [{ address, state: null }];
    return position + 1;
  }

  /** Returns whether the user has come to another page. */
  private follow(): boolean {
    this.isReturning = false;
    const { page, overlays } = this;
    const { position = this.join() } = this.entry;
    let steps = position - this.position;
    this.position = position;
    const isBack = steps < 0;
    if (isBack && overlays && (-steps <= overlays || !this.earlier.length)) {
      this.overlays = Math.max(0, overlays + steps);
      this.keep();
      this.closeOverlays?.(-steps);
      return false;
    }
    if (isBack) steps += overlays;
    for (; steps < 0 && this.earlier.length; steps++) {
      this.later.unshift(this.page);
      this.page = this.earlier.pop()!;
    }
    for (; steps > 0 && this.later.length; steps--) {
      this.earlier.push(this.page);
      this.page = this.later.shift()!;
    }
    this.keep();
    const hasMoved = this.page !== page;
    if (hasMoved) this.overlays = 0;
    // No page is left: the entries below are passed until the app is left, or until the lowest if it was opened first.
    else if (isBack) this.back();
    return hasMoved;
  }
}
