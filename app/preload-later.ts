import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { catchError, of, switchMap, timer, type Observable } from 'rxjs';

/** The first screen has its pictures by then. */
const FIRST_SCREEN = 4000;

/** Fetches the other screens while the customer looks at one, never while it loads. */
@Injectable({ providedIn: 'root' })
export class PreloadLater implements PreloadingStrategy {
  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    return timer(FIRST_SCREEN).pipe(
      switchMap(load),
      // The router asks again when somebody goes there.
      catchError(() => of(null)),
    );
  }
}
