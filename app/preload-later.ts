import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { STILL, whenIdle } from '@qov/core/services';
import { from, lastValueFrom, type Observable } from 'rxjs';

/** By then the first screen has loaded its pictures. */
const FIRST_SCREEN_MS = 4000;

/** Some browsers never request a script again that has failed once, not even when its screen is opened. */
const whenOnline = (): Promise<unknown> | undefined =>
  navigator.onLine
    ? undefined
    : new Promise((resolve) => addEventListener('online', resolve, { once: true }));

/**
 * Preloads the code of the other screens once the first one has loaded: one after another, and only while nothing
 * moves, since a phone can't draw while it evaluates code.
 */
@Injectable({ providedIn: 'root' })
export class PreloadLater implements PreloadingStrategy {
  private turn = new Promise<unknown>((resolve) => setTimeout(resolve, FIRST_SCREEN_MS));

  preload({ loadChildren }: Route, load: () => Observable<unknown>): Observable<unknown> {
    const isIdle = this.turn
      .then(() => new Promise<void>((resolve) => whenIdle(resolve, { needs: STILL })))
      .then(whenOnline);
    // A failure needs no answer: the router loads the code again when the customer opens the screen.
    const isLoaded = isIdle.then(() => lastValueFrom(load(), { defaultValue: null })).catch(() => null);
    // `load` of a route list ends only after the preloads of its child routes, which wait for this promise.
    this.turn = loadChildren ? isIdle : isLoaded;
    return from(isLoaded);
  }
}
