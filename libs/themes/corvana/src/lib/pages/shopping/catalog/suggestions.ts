import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BrevaneDataStore } from '@qov/core/services';
import { ProductAutocompleteSearchViewSet } from '@qov/plugins/store';
import { auditTime, catchError, concat, EMPTY, map, of, startWith, Subject, switchMap } from 'rxjs';

/** The shortest time between two requests while the customer types. */
const REQUEST_INTERVAL_MS = 750;

/** Loads search texts that the server suggests while the customer types. */
export function searchSuggestions() {
  const store = inject(BrevaneDataStore);
  const typed = new Subject<string>();
  const ended = new Subject<void>();
  const ask = (q: string) =>
    store.findAll(ProductAutocompleteSearchViewSet, { q, page: { size: 4 } }).pipe(
      map((answer) => answer.getModels()),
      // After a failure, the suggestions for the previous letters stay.
      catchError(() => EMPTY),
    );
  const found = ended.pipe(
    startWith(undefined),
    switchMap(() => concat(of([]), typed.pipe(auditTime(REQUEST_INTERVAL_MS), switchMap(ask)))),
  );
  return {
    shown: toSignal(found, { initialValue: [] }),
    /** Call it with the whole text after each typed letter. */
    follow: (text: string) => (text.trim() ? typed.next(text.trim()) : ended.next()),
    /** Removes the suggestions and cancels pending requests. */
    end: () => ended.next(),
  };
}
