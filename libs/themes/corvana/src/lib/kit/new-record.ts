import { whyFailed } from '@qov/core/data';
import { of, switchMap, tap, type Observable } from 'rxjs';

/**
 * Creates a record only once, however often the customer has to send it. `Sent` is the data by which it can be
 * found on the server.
 */
export class NewRecord<Sent> {
  /** The data of the last request that left doubt: the server may have created the record. */
  private lost?: Sent;

  /** `save` gets the record that an earlier try has created, and updates it. If it gets none, it creates one. */
  create<Saved>(
    sent: Sent,
    find: (lost: Sent) => Observable<Saved | undefined>,
    save: (earlier?: Saved) => Observable<Saved>,
  ): Observable<Saved> {
    const earlier = this.lost ? find(this.lost) : of(undefined);
    return earlier.pipe(
      switchMap((found) =>
        save(found).pipe(
          tap({
            error: (failure: unknown) => {
              if (whyFailed(failure).leavesDoubt) this.lost = sent;
            },
          }),
        ),
      ),
    );
  }
}
