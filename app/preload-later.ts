import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { STILL, whenIdle } from '@qov/core/services';
import { catchError, concatMap, from, of, type Observable } from 'rxjs';

/** The first screen has its pictures by then. */
const FIRST_SCREEN = 4000;

/**
 * Fetches the other screens while the customer looks at one: never while it loads, and one after another while
 * nothing moves, since a phone that starts a screen's code draws nothing.
 */
@Injectable({ providedIn: 'root' })
export class PreloadLater implements PreloadingStrategy {
  private turn = new Promise<void>((resolve) => setTimeout(resolve, FIRST_SCREEN));

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    this.turn = this.turn.then(() => new Promise((resolve) => whenIdle(resolve, { needs: STILL })));
    return from(this.turn).pipe(
      concatMap(load),
      // The router asks again when somebody goes there.
      catchError(() => of(null)),
    );
  }
}
