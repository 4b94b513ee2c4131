import { catchError, concat, EMPTY, ReplaySubject, Subscription, type Observable } from 'rxjs';

/** Reads data for a step of the checkout. The previous step can start the request ahead. */
export class ReadAhead<T> {
  private early?: { key: string; answer: Observable<T> };
  private reading = Subscription.EMPTY;

  /** `read` asks the server for the data of a key, such as an id. */
  constructor(private readonly read: (key: string) => Observable<T>) {}

  /** Starts the request ahead, and cancels one for another key. */
  begin(key: string): void {
    if (this.early?.key === key) return;
    this.reading.unsubscribe();
    const answer = new ReplaySubject<T>(1);
    this.early = { key, answer };
    this.reading = this.read(key).subscribe(answer);
  }

  /** Emits the data that `begin` has requested, then the current data. Without `begin`, emits only the latter. */
  get(key: string): Observable<T> {
    const early = this.early?.key === key ? this.early.answer : EMPTY;
    this.early = undefined;
    return concat(early.pipe(catchError(() => EMPTY)), this.read(key));
  }
}
