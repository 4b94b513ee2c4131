import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { BACK_BUTTON_PRIORITY, PhoneApp } from '@qov/core/services';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';
import { PageHistory } from './page-history';

/** Ionic's overlays, as the names of their events contain them: `ionAlertWillPresent`. */
export const OVERLAYS = ['Alert', 'ActionSheet', 'Loading', 'Modal', 'Popover'];

/** Windows of the back office's forms, which send `formWindowChange` when they open or close. */
const FORM_WINDOWS = '.form-window';

/** How long to wait before the back button is pressed again to which Ionic has not listened. */
const UNHEARD_MS = 100;

/** Keeps what lies below an open overlay out of reach, and closes the topmost one on "back". */
@Injectable({ providedIn: 'root' })
export class OpenOverlays {
  private readonly document = inject(DOCUMENT);
  private readonly history = inject(PageHistory);
  /** From the lowest to the topmost. */
  private readonly open = new BehaviorSubject<HTMLElement[]>([]);
  /**
   * The first and the last element of the document. Ionic returns the focus to a modal or popover when an element outside
   * gets it: while the pages are inert, these are the only ones that can.
   */
  private readonly edges = (['afterbegin', 'beforeend'] as const).map((place) => {
    const edge = this.document.createElement('div');
    Object.assign(edge, { tabIndex: 0, ariaHidden: 'true', hidden: true });
    this.document.body.insertAdjacentElement(place, edge);
    return edge;
  });

  constructor() {
    for (const name of OVERLAYS) {
      this.document.addEventListener(`ion${name}WillPresent`, ({ target }) => {
        this.arrange([...this.open.value, target as HTMLElement]);
      });
      this.document.addEventListener(`ion${name}WillDismiss`, ({ target }) =>
        this.arrange(this.open.value.filter((overlay) => overlay !== target)),
      );
    }
    this.document.addEventListener('formWindowChange', () => {
      const windows = this.document.querySelectorAll<HTMLElement>(FORM_WINDOWS);
      this.arrange([...new Set([...this.open.value, ...windows])]);
    });
    const router = inject(Router);
    router.events.subscribe((event) => {
      const hasReturned = router.currentNavigation()?.trigger === 'popstate';
      // The router skips a return to an earlier visit of the same page.
      if (!(event instanceof NavigationEnd || (hasReturned && event instanceof NavigationSkipped))) return;
      this.closeLeft(hasReturned);
      this.addEntries();
    });
    this.history.closeOverlays = (count) => this.goBack(count);
    inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.openOverlay, (leaveIt) => {
      const top = this.open.value.at(-1);
      if (!top) leaveIt();
      else if (top.matches(FORM_WINDOWS)) this.closeFormWindow(top);
    });
  }

  get isAnyOpen(): boolean {
    return this.open.value.length > 0;
  }

  /** The element that holds all pages. */
  get pages(): HTMLElement | null {
    return this.document.querySelector('ion-app > ion-router-outlet');
  }

  /** The topmost overlay, or else `pages`. */
  get topLayer(): HTMLElement | null {
    return this.open.value.at(-1) ?? this.pages;
  }

  /** Resolves when nothing lies over the page. */
  async gone(): Promise<void> {
    await firstValueFrom(this.open.pipe(filter((overlays) => !overlays.length)));
  }

  private arrange(overlays: HTMLElement[]): void {
    const present = overlays.filter((overlay) => overlay.isConnected);
    const { pages } = this;
    const layers = pages ? [pages, ...present] : present;
    for (const layer of layers) layer.inert = layer !== layers.at(-1);
    // Ionic's other overlays and form windows keep the focus by themselves.
    for (const edge of this.edges) edge.hidden = !present.at(-1)?.matches('ion-modal, ion-popover');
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
    this.history.cover(this.open.value.filter(({ localName }) => localName !== 'ion-loading').length);
  }

  /** Closes what would cover the new page: form windows, and after "back" or "forward" whatever these can close. */
  private closeLeft(hasReturned: boolean): void {
    const left = [...this.open.value].reverse() as HTMLIonModalElement[];
    for (const overlay of left) if (overlay.matches(FORM_WINDOWS)) this.closeFormWindow(overlay);
    if (!hasReturned) return;
    const closing = left.filter(({ backdropDismiss }) => backdropDismiss);
    for (const overlay of closing) void overlay.dismiss();
    this.arrange(this.open.value.filter((overlay) => !closing.includes(overlay as HTMLIonModalElement)));
  }

  /** Closes the topmost overlay, or several if a jump in the browser's list of entries has left them. */
  private goBack(count: number): void {
    const top = this.open.value.at(-1) as HTMLIonModalElement;
    // The overlay must not be closed without an answer: it gets its entry back.
    if (top.backdropDismiss === false) this.addEntries();
    else if (count > 1) this.closeLeft(true);
    else this.closeByBackButton(top);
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
