import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { STILL, whenIdle } from '@qov/core/services';
import { from, lastValueFrom, type Observable } from 'rxjs';

/** The first screen has its pictures by then. */
const FIRST_SCREEN = 4000;

/**
 * Fetches the other screens while the customer looks at one: never while it loads, and one after another while
 * nothing moves, since a phone that starts a screen's code draws nothing.
 */
@Injectable({ providedIn: 'root' })
export class PreloadLater implements PreloadingStrategy {
  private turn = new Promise<unknown>((resolve) => setTimeout(resolve, FIRST_SCREEN));

  preload({ loadChildren }: Route, load: () => Observable<unknown>): Observable<unknown> {
    const isIdle = this.turn.then(() => new Promise<void>((resolve) => whenIdle(resolve, { needs: STILL })));
    // The router asks again when somebody goes there.
    const isLoaded = isIdle.then(() => lastValueFrom(load(), { defaultValue: null })).catch(() => null);
    // A list of routes counts as loaded only after its screens, which have their turns behind it.
    this.turn = loadChildren ? isIdle : isLoaded;
    return from(isLoaded);
  }
}
