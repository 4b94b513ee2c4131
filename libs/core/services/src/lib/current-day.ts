import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { startOfToday, startOfTomorrow } from 'date-fns';
import { defer, fromEvent, merge, repeat, timer } from 'rxjs';

const MINUTE_MS = 60_000;

/** The current day, for texts such as "hoje": they must change at midnight, and with the phone's time zone. */
@Injectable({ providedIn: 'root' })
export class CurrentDay {
  private readonly known = signal(+startOfToday());

  constructor() {
    // No event tells of a new time zone, and timers stand still while the phone sleeps.
    const nextLook = defer(() => timer(Math.min(MINUTE_MS, +startOfTomorrow() - Date.now())));
    merge(nextLook.pipe(repeat()), fromEvent(document, 'visibilitychange'))
      .pipe(takeUntilDestroyed(inject(DestroyRef)))
      .subscribe(() => this.known.set(+startOfToday()));
  }

  /** The midnight with which the day began. Templates and `computed` that call this follow it. */
  start(): Date {
    this.known();
    return startOfToday();
  }
}
