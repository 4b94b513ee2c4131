import {
  AsyncSubject,
  BehaviorSubject,
  catchError,
  concatMap,
  defer,
  EMPTY,
  finalize,
  first,
  ReplaySubject,
  Subject,
  switchMap,
  takeUntil,
  tap,
  throwIfEmpty,
  type Observable,
} from 'rxjs';

/**
 * Sends the changes of one record in the order in which they were made, and keeps answers away that a
 * change has overtaken: on a bad network the phone would otherwise show what no longer holds.
 */
export class ChangeQueue<Turn> {
  private readonly waiting = new Subject<Observable<unknown>>();
  private readonly unfinished = new BehaviorSubject(0);
  private made = 0;
  private dropped = new ReplaySubject<void>(1);

  /** The turn is handed to each change while it runs. */
  constructor(private readonly turn: Turn) {
    this.waiting.pipe(concatMap((change) => change)).subscribe();
  }

  /** Makes a change once all earlier ones have ended, whether or not anyone listens to its outcome. */
  change<T>(work: (turn: Turn) => Observable<T>): Observable<T> {
    const outcome = new AsyncSubject<T>();
    const { dropped } = this;
    this.unfinished.next(this.unfinished.value + 1);
    this.waiting.next(
      defer(() => work(this.turn)).pipe(
        takeUntil(dropped),
        throwIfEmpty(() => new Error('Given up')),
        tap({
          next: (value) => outcome.next(value),
          error: (failure: unknown) => outcome.error(failure),
          complete: () => outcome.complete(),
        }),
        catchError(() => EMPTY),
        finalize(() => {
          this.made++;
          this.unfinished.next(this.unfinished.value - 1);
        }),
      ),
    );
    return outcome.asObservable();
  }

  /** Gives up every change that has not ended: the record that they were meant for is gone. */
  drop(): void {
    const { dropped } = this;
    this.dropped = new ReplaySubject(1);
    dropped.next();
  }

  /** Reads what the changes have led to: an answer older than a change is asked for again. */
  read<T>(request: () => Observable<T>): Observable<T> {
    return this.unfinished.pipe(
      first((count) => count === 0),
      switchMap(() => {
        const before = this.made;
        return request().pipe(
          switchMap((answer) => (this.isCurrent(before) ? [answer] : this.read(request))),
        );
      }),
    );
  }

  private isCurrent(made: number): boolean {
    return this.made === made && this.unfinished.value === 0;
  }
}
