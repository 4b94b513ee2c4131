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

/** The subject of a change, which decides what may run beside it. */
export interface Concern {
  /** The part of the record outside of which nothing changes, such as the amount of one product. */
  part?: string;
  /** Whether the change takes the part out, whatever earlier changes do to it. */
  isRemoval?: boolean;
}

interface Change extends Concern {
  /** Starts the change, unless it was started before. */
  start: () => void;
  ended: Observable<never>;
}

/**
 * Runs the changes of one record one after the other, and repeats a read when a change was made before its
 * answer came: on a bad network the phone would otherwise show outdated values.
 */
export class ChangeQueue<Turn> {
  private readonly waiting = new Subject<Change>();
  /** The oldest first. */
  private readonly unfinished = new BehaviorSubject<readonly Change[]>([]);
  private runningCount = 0;
  private endedCount = 0;
  private dropped = new ReplaySubject<void>(1);

  /** Each change gets `turn`, the operations that are safe only while no other change runs. */
  constructor(private readonly turn: Turn) {
    this.waiting
      .pipe(
        concatMap(({ start, ended }) => {
          start();
          return ended;
        }),
      )
      .subscribe();
  }

  /** Whether no other change runs beside the one that asks. */
  get runsOne(): boolean {
    return this.runningCount === 1;
  }

  /** Makes a change once all earlier ones have ended, whether or not anyone listens to its outcome. */
  change<T>(work: (turn: Turn) => Observable<T>, concern: Concern = {}): Observable<T> {
    const outcome = new AsyncSubject<T>();
    const ended = new Subject<never>();
    const { dropped } = this;
    const run = defer(() => {
      this.runningCount++;
      return work(this.turn);
    }).pipe(
      takeUntil(dropped),
      throwIfEmpty(() => new Error('Given up')),
      tap({
        next: (value) => outcome.next(value),
        error: (failure: unknown) => outcome.error(failure),
        complete: () => outcome.complete(),
      }),
      catchError(() => EMPTY),
      finalize(() => {
        this.runningCount--;
        this.endedCount++;
        this.unfinished.next(this.unfinished.value.filter((one) => one !== change));
        ended.complete();
      }),
    );
    let isStarted = false;
    const start = () => {
      if (isStarted) return;
      isStarted = true;
      run.subscribe();
    };
    const change = { ...concern, start, ended };
    this.unfinished.next([...this.unfinished.value, change]);
    this.waiting.next(change);
    return outcome.asObservable();
  }

  /** Starts waiting changes of different parts side by side, for when the app may be ended at any time. */
  hurry(): void {
    const parts = new Set<string>();
    for (const { part, isRemoval, start } of this.unfinished.value) {
      if (!part) return;
      if (isRemoval || !parts.has(part)) start();
      parts.add(part);
    }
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
      first((changes) => !changes.length),
      switchMap(() => {
        const before = this.endedCount;
        return request().pipe(
          switchMap((answer) => (this.isCurrent(before) ? [answer] : this.read(request))),
        );
      }),
    );
  }

  private isCurrent(endedCount: number): boolean {
    return this.endedCount === endedCount && !this.unfinished.value.length;
  }
}
