import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationCancel, NavigationEnd, NavigationError, Router } from '@angular/router';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';
import { PageHistory } from './page-history';

/** Ionic's overlays, as the names of their events contain them: `ionAlertWillPresent`. */
export const OVERLAYS = ['Alert', 'ActionSheet', 'Loading', 'Modal', 'Popover'];

/** Windows of the back office's forms, which send `formWindowChange` when they open or close. */
const FORM_WINDOWS = '.form-window';

/**
 * Frames to wait until a disabled button can take the focus again. A button is disabled during its request, and
 * enabled when the message about the outcome closes: Angular renders that within one frame, Ionic in the next one.
 */
const FRAMES_UNTIL_ENABLED = 3;

/** How long to wait before the back button is pressed again to which Ionic has not listened. */
const UNHEARD_MS = 100;

/**
 * Keeps what lies below an open overlay out of reach, and lets "back" close the overlay in place of leaving
 * the page: each one gets an entry of its own in the browser's history.
 */
@Injectable({ providedIn: 'root' })
export class OpenOverlays {
  private readonly document = inject(DOCUMENT);
  /** From the lowest to the topmost. */
  private readonly open = new BehaviorSubject<HTMLElement[]>([]);
  private readonly history = new PageHistory();
  /**
   * The element that was focused last and its ancestors, innermost first. The keys are the overlays, the router outlet
   * for the current page, and the pages that the user has navigated away from.
   */
  private readonly focused = new WeakMap<HTMLElement, HTMLElement[]>();
  /**
   * Whether no key or pointer was pressed since the current page was opened or returned to. If the focused element
   * is removed in that time, the page's heading gets the focus; later, the element's nearest ancestor that can.
   */
  private isUntouched = false;

  constructor() {
    for (const name of OVERLAYS) {
      this.document.addEventListener(`ion${name}WillPresent`, ({ target }) => {
        this.arrange([...this.open.value, target as HTMLElement]);
      });
      this.document.addEventListener(`ion${name}WillDismiss`, ({ target }) =>
        this.arrange(this.open.value.filter((overlay) => overlay !== target)),
      );
      // Ionic removes the overlay, and the focus with it, right after this event.
      this.document.addEventListener(`ion${name}DidDismiss`, () => setTimeout(() => this.returnFocus()));
    }
    this.document.addEventListener('formWindowChange', () => {
      const windows = this.document.querySelectorAll<HTMLElement>(FORM_WINDOWS);
      this.arrange([...new Set([...this.open.value, ...windows])]);
      this.returnFocus();
    });
    this.document.addEventListener('focusin', (event) => {
      this.noteFocus(event.composedPath());
      const target = event.target as HTMLElement;
      if (target.matches('.ion-page')) this.awaitHeading(target);
    });
    this.document.addEventListener('focusout', ({ target, relatedTarget }) => {
      // The focus moves on to another element, so there is no need to return it.
      if (relatedTarget) return;
      const layer = this.topLayer();
      const element = target as HTMLButtonElement;
      const wasDisabled = element.disabled;
      setTimeout(() => {
        // An overlay or another element has taken the focus since.
        if (layer !== this.topLayer() || this.document.activeElement !== this.document.body) return;
        if (wasDisabled || element.disabled) this.returnFocus();
        // The user has tapped on an empty place.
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
    router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) {
        const { trigger, extras, previousNavigation } = router.currentNavigation()!;
        this.closeLeft(trigger === 'popstate');
        // The router adds no entry for a link that leads back to the same page, as "/" does on the start page.
        const isSamePage = event.urlAfterRedirects === String(previousNavigation?.finalUrl);
        this.history.notePage(isSamePage || Boolean(extras.replaceUrl));
        this.addEntries();
      }
      // After "back" or "forward" to a page that can't open, the router has written the current one into its entry.
      else if (event instanceof NavigationCancel || event instanceof NavigationError)
        this.history.notePage(true);
    });
    // The app's configuration has set this handler first, so that it runs before the router's listener.
    window.onpopstate = (event) => this.follow(event);
    inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.openOverlay, (leaveIt) => {
      const top = this.open.value.at(-1);
      if (!top) leaveIt();
      else if (top.matches(FORM_WINDOWS)) this.closeFormWindow(top);
    });
  }

  get isAnyOpen(): boolean {
    return this.open.value.length > 0;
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
    // The element is outside the topmost overlay, for example in one that is closing.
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
   * Runs before Ionic's own handling, which keeps a focus that is in the page already. Otherwise Ionic would focus an
   * element that it has marked on an earlier visit, hide its outline and take it out of the tab order.
   */
  private returnFocusOf(page: HTMLElement): void {
    this.isUntouched = true;
    for (const mark of page.querySelectorAll('[ion-last-focus]')) mark.removeAttribute('ion-last-focus');
    this.focused.get(page)?.[0]?.focus({ preventScroll: true });
  }

  /** Ionic focuses a page that has no heading yet. The heading gets the focus when it arrives with the records. */
  private awaitHeading(page: HTMLElement): void {
    const watcher = new MutationObserver(() => this.focusHeading(page));
    watcher.observe(page, { childList: true, subtree: true });
    page.addEventListener('focusout', () => watcher.disconnect(), { once: true });
  }

  /** Ionic returns the focus by itself, except when another overlay has opened during the closing animation. */
  private returnFocus(framesLeft = FRAMES_UNTIL_ENABLED): void {
    const layer = this.topLayer();
    if (!layer) return;
    const parts = this.focused.get(layer) ?? [];
    if (framesLeft && (parts[0] as HTMLButtonElement | undefined)?.disabled) {
      requestAnimationFrame(() => this.returnFocus(framesLeft - 1));
      return;
    }
    for (const part of parts) {
      if (this.document.activeElement !== this.document.body) break;
      // A disabled or removed element can't take it; its nearest ancestor that can gets it.
      part.focus({ preventScroll: true });
    }
  }

  /**
   * For a page that reads its records again when the user comes back: the element that had the focus is replaced, and
   * screen readers go on from the heading.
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
      // Ionic leaves these when two overlays close at the same moment: for each, the other one is still open.
      pages?.removeAttribute('aria-hidden');
      this.document.body.classList.remove('backdrop-no-scroll');
    }
    this.open.next(present);
    this.addEntries();
  }

  /** Gives each overlay an entry in the browser's history, except for loading messages, which close by themselves. */
  private addEntries(): void {
    this.history.noteOverlays(this.open.value.filter(({ localName }) => localName !== 'ion-loading').length);
  }

  /** Closes what would cover the new page: form windows, and after "back" or "forward" whatever these can close. */
  private closeLeft(hasReturned: boolean): void {
    const left = [...this.open.value].reverse() as HTMLIonModalElement[];
    for (const overlay of left) if (overlay.matches(FORM_WINDOWS)) this.closeFormWindow(overlay);
    if (!hasReturned) return;
    const closing = left.filter(({ backdropDismiss }) => backdropDismiss);
    for (const overlay of closing) void overlay.dismiss(undefined, 'backdrop');
    this.arrange(this.open.value.filter((overlay) => !closing.includes(overlay as HTMLIonModalElement)));
  }

  private follow(event: Event): void {
    const top = this.open.value.at(-1) as HTMLIonModalElement | undefined;
    const arrival = this.history.follow(Boolean(top));
    if (arrival === 'page') return;
    // The router has nothing to open.
    event.stopImmediatePropagation();
    if (arrival !== 'overlay') return;
    // The overlay must not be closed without an answer: it gets its entry back.
    if (top!.backdropDismiss === false) this.addEntries();
    // The browser's list of former entries lets the user leave several overlays at once.
    else if (this.open.value.length > this.history.overlayEntries + 1) this.closeLeft(true);
    else this.closeByBackButton(top!);
  }

  /**
   * Closes the topmost overlay as the phone's back button does. Ionic listens to that only once the browser has been
   * idle after the start, and not while it closes another overlay. Until then the overlay keeps its history entry.
   */
  private closeByBackButton(top: HTMLElement): void {
    if (!this.open.value.includes(top)) return;
    let isHeard = false;
    const noteHeard = () => (isHeard = true);
    this.document.addEventListener('ionBackButton', noteHeard);
    this.document.dispatchEvent(new Event('backbutton'));
    this.document.removeEventListener('ionBackButton', noteHeard);
    if (isHeard) return;
    this.addEntries();
    setTimeout(() => this.closeByBackButton(top), UNHEARD_MS);
  }

  /** Sends Escape, which a window ignores while its form is being saved. */
  private closeFormWindow(window: HTMLElement): void {
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true }));
    this.addEntries();
  }
}
