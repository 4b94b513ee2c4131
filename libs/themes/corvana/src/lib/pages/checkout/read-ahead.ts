import { catchError, concat, EMPTY, ReplaySubject, Subscription, type Observable } from 'rxjs';

/** Something that a step of the checkout shows, and that the step before it can ask for. */
export class ReadAhead<T> {
  private early?: { key: string; answer: Observable<T> };
  private reading = Subscription.EMPTY;

  /** `key` says of what; `read` asks the server. */
  constructor(private readonly read: (key: string) => Observable<T>) {}

  /** Begins to read. What was begun with another key is given up. */
  begin(key: string): void {
    if (this.early?.key === key) return;
    this.reading.unsubscribe();
    const answer = new ReplaySubject<T>(1);
    this.early = { key, answer };
    this.reading = this.read(key).subscribe(answer);
  }

  /** What was begun, as soon as it is there, and then how things are now. */
  get(key: string): Observable<T> {
    const early = this.early?.key === key ? this.early.answer : EMPTY;
    this.early = undefined;
    return concat(early.pipe(catchError(() => EMPTY)), this.read(key));
  }
}
