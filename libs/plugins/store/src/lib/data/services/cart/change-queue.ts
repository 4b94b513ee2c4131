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
 * Runs the changes of one record one after the other, and repeats a read when a change was made before its
 * answer came: on a bad network the phone would otherwise show outdated values.
 */
export class ChangeQueue<Turn> {
  private readonly waiting = new Subject<Observable<unknown>>();
  private readonly unfinished = new BehaviorSubject(0);
  private endedCount = 0;
  private dropped = new ReplaySubject<void>(1);

  /** Each change gets `turn`, the operations that are safe only while no other change runs. */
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
          this.endedCount++;
          this.unfinished.next(this.unfinished.value - 1);
        }),
      ),
    );
    return outcome.asObservable();
  }

  /** Gives up every change that has not ended, for when the phone drops the record that they were meant for. */
  drop(): void {
    const { dropped } = this;
    this.dropped = new ReplaySubject(1);
    dropped.next();
  }

  /** Waits until no change is running, then reads; repeats the read if a change was made meanwhile. */
  read<T>(request: () => Observable<T>): Observable<T> {
    return this.unfinished.pipe(
      first((count) => count === 0),
      switchMap(() => {
        const before = this.endedCount;
        return request().pipe(
          switchMap((answer) => (this.isCurrent(before) ? [answer] : this.read(request))),
        );
      }),
    );
  }

  private isCurrent(endedCount: number): boolean {
    return this.endedCount === endedCount && this.unfinished.value === 0;
  }
}
