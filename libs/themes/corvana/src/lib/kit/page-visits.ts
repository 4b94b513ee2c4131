import { ElementRef, inject, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, merge } from 'rxjs';

const LONG_ABSENCE_MS = 5 * 60_000;

/**
 * Counts the visits to a page: 1 when it opens, one more whenever it is about to be shown again or has been out of
 * sight for long. An effect that reads it runs once a visit. Call it in the injection context of the page's own
 * component.
 */
export function pageVisits(): Signal<number> {
  const visits = signal(1);
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const comeBack = () => visits.update((count) => count + 1);
  page.addEventListener('ionViewWillEnter', () => page.addEventListener('ionViewWillEnter', comeBack), {
    once: true,
  });
  afterLongAbsence(comeBack);
  return visits.asReadonly();
}

/**
 * Calls `renew` when the page is in sight again after more than five minutes, in which other pages covered it or the
 * phone slept. Not while it holds unsaved input, which new data could replace, and not during a save.
 */
export function afterLongAbsence(renew: () => void): void {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let isCovered = false;
  let unseenSince: number | undefined;
  const look = () => {
    // A phone that wakes often has no network for a moment: until then, the former data stays.
    if (isCovered || document.hidden || !navigator.onLine) {
      unseenSince ??= Date.now();
      return;
    }
    const isLong = unseenSince !== undefined && Date.now() - unseenSince > LONG_ABSENCE_MS;
    unseenSince = undefined;
    if (isLong && !isInUse(page)) renew();
  };
  const cover = (isNowCovered: boolean) => () => {
    isCovered = isNowCovered;
    look();
  };
  page.addEventListener('ionViewWillLeave', cover(true));
  page.addEventListener('ionViewWillEnter', cover(false));
  merge(fromEvent(document, 'visibilitychange'), fromEvent(window, 'online'))
    .pipe(takeUntilDestroyed())
    .subscribe(look);
}

/**
 * Angular marks a field as dirty from the first typed letter until its form is reset. A window over the page may belong
 * to it, and an `ion-loading` covers it while something is saved.
 */
const isInUse = (page: HTMLElement) =>
  page.querySelector('.ng-dirty') !== null ||
  document.querySelector('ion-loading, ion-modal .ng-dirty, ion-popover .ng-dirty') !== null;
