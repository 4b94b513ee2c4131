import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';

/** What can lie over a page, as its events name it. */
export const OVERLAYS = ['Alert', 'ActionSheet', 'Loading', 'Modal', 'Popover'];

/** Windows of the back office's forms. They tell of themselves by `formWindowChange`. */
const FORM_WINDOWS = '.form-window';

/**
 * A button that is disabled during its work is enabled again when the message that ends the work closes: Angular
 * draws that in the next frame at the latest, Ionic's button in the one after it.
 */
const DRAWS_UNTIL_ENABLED = 3;

/** An entry as the router numbers its page, with the overlays' entries between the two. */
interface Replaced {
  page: number;
  entries: number;
}

interface EntryState {
  navigationId?: number;
  overlays?: number;
  replaced?: Replaced;
}

/**
 * Keeps what lies below an open overlay out of reach, and lets "back" close the overlay in place of leaving
 * the page: each one gets an entry of its own in the browser's history.
 */
@Injectable({ providedIn: 'root' })
export class OpenOverlays {
  private readonly document = inject(DOCUMENT);
  /** From the lowest to the topmost. */
  private readonly open = new BehaviorSubject<HTMLElement[]>([]);
  private address = '';
  /** The router's number of it. */
  private page = 0;
  /** How many entries for overlays lie between the page's own and the present one. */
  private entries = 0;
  /** What lies directly below a page that has taken the place of an overlay's entry: the page before the change. */
  private replaced?: Replaced;
  /** For each layer and each left page, the element that was focused last and its ancestors, from the inside out. */
  private readonly focused = new WeakMap<HTMLElement, HTMLElement[]>();
  /** Whether a page has come and nobody has done anything there yet. */
  private isUntouched = false;

  constructor() {
    for (const name of OVERLAYS) {
      this.document.addEventListener(`ion${name}WillPresent`, ({ target }) => {
        this.arrange([...this.open.value, target as HTMLElement]);
        this.addEntries();
      });
      this.document.addEventListener(`ion${name}WillDismiss`, ({ target }) =>
        this.arrange(this.open.value.filter((overlay) => overlay !== target)),
      );
      // It is taken out of the page, and the focus with it, right after its event.
      this.document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(() => this.returnFocus()));
    }
    this.document.addEventListener('formWindowChange', () => {
      const windows = this.document.querySelectorAll<HTMLElement>(FORM_WINDOWS);
      this.arrange([...new Set([...this.open.value, ...windows])]);
      this.addEntries();
      this.returnFocus();
    });
    this.document.addEventListener('focusin', (event) => {
      this.noteFocus(event.composedPath());
      const target = event.target as HTMLElement;
      if (target.matches('.ion-page')) this.awaitHeading(target);
    });
    this.document.addEventListener('focusout', ({ target, relatedTarget }) => {
      // It moves on to another element.
      if (relatedTarget) return;
      const layer = this.topLayer();
      const element = target as HTMLButtonElement;
      const wasDisabled = element.disabled;
      setTimeout(() => {
        // An overlay or another element has taken it since.
        if (layer !== this.topLayer() || this.document.activeElement !== this.document.body) return;
        if (wasDisabled || element.disabled) this.returnFocus();
        // The user has tapped beside everything.
        else if (element.isConnected) this.focused.delete(layer!);
        else if (this.isUntouched) this.focusHeading();
        else this.returnFocus();
      });
    });
    const onPage = (event: string, act: (page: HTMLElement) => void) =>
      this.document.addEventListener(event, ({ target }) => act(target as HTMLElement), { capture: true });
    onPage('ionViewWillLeave', (page) => this.noteFocusOf(page));
    onPage('ionViewDidEnter', (page) => this.returnFocusOf(page));
    for (const act of ['keydown', 'pointerdown'])
      this.document.addEventListener(act, () => (this.isUntouched = false), { capture: true });
    const router = inject(Router);
    router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(() => {
      // They belong to the page that has been left, and would cover the new one.
      for (const overlay of [...this.open.value].reverse())
        if (overlay.matches(FORM_WINDOWS)) this.closeFormWindow(overlay);
      const { trigger, extras } = router.currentNavigation()!;
      if (trigger === 'imperative' && extras.replaceUrl) this.noteReplaced();
      this.addEntries();
    });
    addEventListener('popstate', () => this.goBack());
    inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.openOverlay, (leaveIt) => {
      const top = this.open.value.at(-1);
      if (!top) leaveIt();
      else if (top.matches(FORM_WINDOWS)) this.closeFormWindow(top);
    });
  }

  /** Resolves when nothing lies over the page. */
  async gone(): Promise<void> {
    await firstValueFrom(this.open.pipe(filter((overlays) => !overlays.length)));
  }

  private pages(): HTMLElement | null {
    return this.document.querySelector('ion-app > ion-router-outlet');
  }

  private topLayer(): HTMLElement | null {
    return this.open.value.at(-1) ?? this.pages();
  }

  private noteFocus(path: EventTarget[]): void {
    const layer = this.topLayer();
    const depth = path.indexOf(layer!);
    // What is in an overlay that still fades is as good as gone.
    if (depth < 0) return;
    this.focused.set(
      layer!,
      path.slice(0, depth).filter((part) => part instanceof HTMLElement),
    );
  }

  private noteFocusOf(page: HTMLElement): void {
    const parts = this.focused.get(this.pages()!) ?? [];
    this.focused.set(page, parts.slice(0, Math.max(0, parts.indexOf(page))));
  }

  /**
   * Ionic, which runs next, leaves a focus in the page alone. By itself it would lead to the element that was left
   * first of all, hide its outline and take it out of the Tab key's order.
   */
  private returnFocusOf(page: HTMLElement): void {
    this.isUntouched = true;
    for (const mark of page.querySelectorAll('[ion-last-focus]')) mark.removeAttribute('ion-last-focus');
    this.focused.get(page)?.[0]?.focus({ preventScroll: true });
  }

  /** Ionic focuses a new page without a heading itself. Where the heading comes with the records, it gets the focus. */
  private awaitHeading(page: HTMLElement): void {
    const watcher = new MutationObserver(() => this.focusHeading(page));
    watcher.observe(page, { childList: true, subtree: true });
    page.addEventListener('focusout', () => watcher.disconnect(), { once: true });
  }

  /** Each overlay does it by itself, except where another one has opened while it faded. */
  private returnFocus(drawsLeft = DRAWS_UNTIL_ENABLED): void {
    const layer = this.topLayer();
    if (!layer) return;
    const parts = this.focused.get(layer) ?? [];
    if (drawsLeft && (parts[0] as HTMLButtonElement | undefined)?.disabled) {
      requestAnimationFrame(() => this.returnFocus(drawsLeft - 1));
      return;
    }
    for (const part of parts) {
      if (this.document.activeElement !== this.document.body) break;
      // A disabled or removed element can't take it; its nearest ancestor that can gets it.
      part.focus({ preventScroll: true });
    }
  }

  /**
   * A page that comes back has the focus where it was before. Where the page then reads its records again, that
   * element is replaced, and screen readers go on from the heading.
   */
  private focusHeading(within = this.pages()): void {
    const headings = within?.querySelectorAll('h1');
    const heading = [...(headings ?? [])].find((one) => one.getClientRects().length);
    if (!heading) return;
    heading.tabIndex = -1;
    heading.focus({ preventScroll: true });
  }

  private arrange(overlays: HTMLElement[]): void {
    const present = overlays.filter((overlay) => overlay.isConnected);
    const pages = this.pages();
    const layers = pages ? [pages, ...present] : present;
    for (const layer of layers) layer.inert = layer !== layers.at(-1);
    if (!present.length) {
      // When two overlays close at the same moment, each takes the other for open and leaves this to it.
      pages?.removeAttribute('aria-hidden');
      this.document.body.classList.remove('backdrop-no-scroll');
    }
    this.open.next(present);
  }

  private noteReplaced(): void {
    const { page, entries } = this;
    const replaced = entries ? { page, entries } : this.replaced;
    if (replaced) history.replaceState({ ...history.state, replaced }, '');
  }

  private addEntries(): void {
    this.address = location.href;
    this.readEntry();
    // Work that covers the app ends by itself, often on another page.
    const closable = this.open.value.filter((overlay) => overlay.localName !== 'ion-loading');
    while (this.entries < closable.length)
      history.pushState({ ...history.state, overlays: ++this.entries }, '');
  }

  private goBack(): void {
    const { entries: before, replaced } = this;
    this.readEntry();
    if (this.page === replaced?.page && this.entries === replaced.entries - 1) {
      history.go(-replaced.entries);
      return;
    }
    if (location.href !== this.address || this.entries >= before) return;
    const top = this.open.value.at(-1) as HTMLIonModalElement | undefined;
    // Entries of overlays that were closed by a tap are left over.
    if (!top) history.go(-this.entries - 1);
    // Some questions have to be answered.
    else if (top.backdropDismiss === false) this.addEntries();
    // As the phone's own button does.
    else this.document.dispatchEvent(new Event('backbutton'));
  }

  /** As the Escape key does, which a window that is being saved ignores. */
  private closeFormWindow(window: HTMLElement): void {
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true }));
    this.addEntries();
  }

  private readEntry(): void {
    const { navigationId = 0, overlays = 0, replaced } = (history.state ?? {}) as EntryState;
    this.page = navigationId;
    this.entries = overlays;
    this.replaced = replaced;
  }
}
