import { isPassing } from '@qov/core/services';
import { of, switchMap, tap, type Observable } from 'rxjs';

/**
 * A record that is to be created once, however often the customer has to send it. `Sent` is what it can be
 * recognised by among those that the server has.
 */
export class NewRecord<Sent> {
  /** What got no answer last: the server may have it all the same. */
  private lost?: Sent;

  /** `save` gets the record that an earlier try has left, to change that one. */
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
              if (isPassing(failure)) this.lost = sent;
            },
          }),
        ),
      ),
    );
  }
}
