import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BrevaneDataStore } from '@qov/core/services';
import { ProductAutocompleteSearchViewSet } from '@qov/plugins/store';
import { auditTime, catchError, concat, EMPTY, map, of, startWith, Subject, switchMap } from 'rxjs';

/** Milliseconds of typing for which the server is asked once. */
const PAUSE = 750;

/** Searches that the server suggests while the customer types, for a component. */
export function searchSuggestions() {
  const store = inject(BrevaneDataStore);
  const typed = new Subject<string>();
  const ended = new Subject<void>();
  const ask = (q: string) =>
    store.findAll(ProductAutocompleteSearchViewSet, { q, page: { size: 4 } }).pipe(
      map((answer) => answer.getModels()),
      // Those for the letters before are still good.
      catchError(() => EMPTY),
    );
  const found = ended.pipe(
    startWith(undefined),
    switchMap(() => concat(of([]), typed.pipe(auditTime(PAUSE), switchMap(ask)))),
  );
  return {
    shown: toSignal(found, { initialValue: [] }),
    /** Takes the whole text after each letter. */
    follow: (text: string) => (text.trim() ? typed.next(text.trim()) : ended.next()),
    /** Forgets them, and those on their way. */
    end: () => ended.next(),
  };
}
