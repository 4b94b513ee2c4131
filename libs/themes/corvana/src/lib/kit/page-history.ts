/** Pages on the way to one end: what replaces the last of them takes the place of all. */
const FLOWS = [/^\/(welcome|auth)\b/, /^\/checkout(?!\/order-success)\b/];

/** Ends a customer's session: "back" leads the next customer to none of the pages from before. */
const SIGN_OUT = '/auth/sign-out';

const flowOf = (address?: string) => address && FLOWS.find((flow) => flow.test(new URL(address).pathname));

/** Browsers keep no more entries than this. */
const MOST_ENTRIES = 100;

/** The part of each entry's state in the browser's history that tells where the pages are. */
interface EntryState {
  /** The place of the entry, counted from the one with which the app was opened. */
  position: number;
  /** The address of the page at each position. Empty for an overlay and for a page that another one has replaced. */
  pages: string[];
}

const stateOfEntry = () => (history.state ?? {}) as Partial<EntryState>;

/** Goes back to the page with this URL. Returns false if it is not among those to which "back" leads. */
export function goBackTo(url: string): boolean {
  const { position = 0, pages = [] } = stateOfEntry();
  const target = pages.slice(0, position).lastIndexOf(location.origin + url);
  if (target >= 0) history.go(target - position);
  return target >= 0;
}

/**
 * The pages to which "back" and "forward" lead. A browser can't remove entries from its history: those of closed
 * overlays and of replaced pages are skipped when the user comes to them.
 */
export class PageHistory {
  private position: number;
  private pages: string[];

  constructor() {
    ({ position: this.position = 0, pages: this.pages = [location.href] } = stateOfEntry());
  }

  /** Notes the page of the current entry, after the router has changed that. */
  notePage(isReplacement: boolean): void {
    const { position } = stateOfEntry();
    // Entries to which the user returns know their position already.
    if (position === undefined) {
      if (isReplacement) this.removeReplaced();
      else this.add();
      this.pages[this.position] = location.href;
    }
    // Otherwise the browser is still on its way past skipped entries.
    if (position === undefined || position === this.position) this.keep();
  }

  /** The number of entries for overlays between the page and the current entry. */
  get overlayEntries(): number {
    return this.position - this.nearest(this.position, -1);
  }

  /** Gives the overlays over the page an entry each, which "back" leaves in place of the page. */
  noteOverlays(count: number): void {
    while (this.overlayEntries < count) {
      this.add();
      history.pushState(history.state, '');
      this.keep();
    }
  }

  /**
   * Tells what the user has come to by "back" or "forward": a page, or the current one without its topmost overlay. An
   * entry that is skipped is neither, and another `popstate` follows.
   */
  follow(hasOverlay: boolean): 'page' | 'overlay' | 'skipped' {
    const { position } = stateOfEntry();
    if (position === undefined) {
      // A link to a place in the page has added an entry.
      this.add(location.href);
      return 'page';
    }
    const page = this.nearest(this.position, -1);
    const isBack = position < this.position;
    const isOverlay = isBack && hasOverlay && position >= page;
    let target = isBack ? this.nearest(Math.min(position, page - 1), -1) : this.nearest(position, 1);
    // Above the last page are only entries of its overlays.
    if (target === this.pages.length) target = this.nearest(position, -1);
    if (isOverlay || target === position || this.pages[target] === location.href) {
      this.position = position;
      this.keep();
      return isOverlay ? 'overlay' : 'page';
    }
    if (target < 0 && !position) this.leaveApp(this.pages[page]!);
    else history.go(Math.max(target, 0) - position);
    return 'skipped';
  }

  /** If nothing was open before the app, the browser stays at the lowest entry. That one has to be the current page. */
  private leaveApp(page: string): void {
    this.position = 0;
    this.pages = [page];
    this.keep(page);
    history.back();
  }

  private removeReplaced(): void {
    const replaced = this.nearest(this.position, -1);
    const flow = flowOf(this.pages[replaced]);
    const isOver = flow && flow !== flowOf(location.href);
    const isSignedOut = this.pages[replaced]?.endsWith(SIGN_OUT);
    const isGone = (page: string, at: number) =>
      at === replaced || isSignedOut || (isOver && flowOf(page) === flow);
    this.pages = this.pages.map((page, at) => (isGone(page, at) ? '' : page));
    // The user was sent back to where they came from.
    const below = this.nearest(this.position, -1);
    if (this.pages[below] === location.href) this.pages[below] = '';
  }

  /** Adds an entry above the current one, in place of those that "forward" has led to. */
  private add(page = ''): void {
    this.pages.splice(++this.position, Infinity, page);
    this.pages.fill('', 0, Math.max(0, this.position - MOST_ENTRIES));
  }

  /** The nearest position of a page; outside the list if there is none in that direction. */
  private nearest(position: number, direction: 1 | -1): number {
    while (this.pages[position] === '') position += direction;
    return position;
  }

  private keep(address?: string): void {
    const { position, pages } = this;
    history.replaceState({ ...history.state, position, pages }, '', address);
  }
}
