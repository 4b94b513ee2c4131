import { DOCUMENT, inject, Injectable } from '@angular/core';
import { OpenOverlays, OVERLAYS } from './open-overlays.service';

/**
 * Frames to wait until a disabled button can take the focus again. A button is disabled during its request, and
 * enabled when the message about the outcome closes: Angular renders that within one frame, Ionic in the next one.
 */
const FRAMES_UNTIL_ENABLED = 3;

/** Returns the focus to where it was when an overlay closes, the focused element goes, or the user comes back to a page. */
@Injectable({ providedIn: 'root' })
export class FocusReturn {
  private readonly document = inject(DOCUMENT);
  private readonly overlays = inject(OpenOverlays);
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
    // An overlay is removed, and the focus with it, right after its event.
    for (const event of [...OVERLAYS.map((name) => `ion${name}DidDismiss`), 'formWindowChange'])
      this.document.addEventListener(event, () => setTimeout(() => this.returnFocus()));
    this.document.addEventListener('focusin', (event) => {
      this.noteFocus(event.composedPath());
      const target = event.target as HTMLElement;
      if (target.matches('.ion-page')) this.awaitHeading(target);
    });
    this.document.addEventListener('focusout', ({ target, relatedTarget }) => {
      // The focus moves on to another element, so there is no need to return it.
      if (relatedTarget) return;
      const layer = this.overlays.topLayer;
      const element = target as HTMLButtonElement;
      const wasDisabled = element.disabled;
      setTimeout(() => {
        // An overlay or another element has taken the focus since.
        if (layer !== this.overlays.topLayer || this.document.activeElement !== this.document.body) return;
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
  }

  private noteFocus(path: EventTarget[]): void {
    const layer = this.overlays.topLayer;
    const depth = path.indexOf(layer!);
    // The element is outside the topmost overlay, for example in one that is closing.
    if (depth < 0) return;
    this.focused.set(
      layer!,
      path.slice(0, depth).filter((part) => part instanceof HTMLElement),
    );
  }

  private noteFocusOf(page: HTMLElement): void {
    const parts = this.focused.get(this.overlays.pages!) ?? [];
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
    const layer = this.overlays.topLayer;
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
    // The focused element may be on the page before: an overlay can open while its own page is still coming in. One that
    // is in sight but disabled gets the focus later, when the message about its request closes.
    if (this.document.activeElement === this.document.body && !parts[0]?.checkVisibility())
      this.focusHeading(layer);
  }

  /**
   * For a page that reads its records again when the user comes back: the element that had the focus is replaced, and
   * screen readers go on from the heading.
   */
  private focusHeading(within = this.overlays.pages): void {
    const headings = within?.querySelectorAll('h1');
    const heading = [...(headings ?? [])].find((one) => one.getClientRects().length);
    if (!heading) return;
    heading.tabIndex = -1;
    heading.focus({ preventScroll: true });
  }
}
