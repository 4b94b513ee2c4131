import { catchError, defer, EMPTY, ignoreElements, map, of, tap, throwError, type Observable } from 'rxjs';
import { whyFailed } from '../error-response';
import { sameContent } from '../fields/content';
import { date } from '../fields/converters';
import { isRecord } from '../fields/linked-records';
import { RECORD_STATE, type Sent } from '../fields/record-state';
import type { AbstractModel } from './abstract.model';

/** Enough to include a lost record although other users have created some since. */
const LATEST = { sort: '-id', page: { size: 50 } };

/** The server's time is compared with that of the phone, whose clock may be some minutes fast. */
const MOST_CLOCK_ERROR_MS = 10 * 60 * 1000;

/** Notes what the save of a new record has sent, if it got no clear answer: the server may have created the record. */
export function noteLost(record: AbstractModel, sent: Sent): void {
  const { recognisedBy = Object.keys(sent.attributes) } = record.ownClass;
  const attributes = Object.fromEntries(recognisedBy.map((name) => [name, sent.attributes[name]]));
  if (recognisedBy.length) record[RECORD_STATE].lost = { ...sent, attributes };
}

/**
 * Looks a new record up at the server if its last save got no clear answer. If it was created, it gets its id, so that
 * the next save changes it in place of creating another.
 */
export function findLost(record: AbstractModel): Observable<never> {
  return defer(() => {
    const state = record[RECORD_STATE];
    if (!state.lost || record.id) return EMPTY;
    return record.service.findAll(record.ownClass, LATEST).pipe(
      map((latest) => latest.getModels()),
      // A user who may create records may lack the right to list them.
      catchError((failure: unknown) => (whyFailed(failure).isRefused ? of([]) : throwError(() => failure))),
      tap((latest) => {
        latest.some((found) => takeIfLost(record, found));
        state.lost = undefined;
      }),
      ignoreElements(),
    );
  });
}

/** Whether a record that was read is the one that the lost save has created. The new record then gets its id. */
export function takeIfLost(record: AbstractModel, found: AbstractModel): boolean {
  const { lost } = record[RECORD_STATE];
  if (!lost || record.id || found.ownClass !== record.ownClass) return false;
  if (!isNewer(found, lost) || !isAlike(found, lost)) return false;
  record.id = found.id;
  return true;
}

/** Whether a record was created after that save had begun. It counts as older if its time is not told. */
function isNewer(found: AbstractModel, { begun }: Sent): boolean {
  const { created } = found as { created?: Date | string };
  return Number(date.read(created)) > begun - MOST_CLOCK_ERROR_MS && found[RECORD_STATE].isNewSince(begun);
}

/** Whether a record has the attributes that were sent, and links to the same single records. */
function isAlike(found: AbstractModel, { attributes, links }: Sent): boolean {
  const held = found as unknown as Record<string, unknown>;
  return (
    // Passwords and the like are never sent back.
    Object.entries(attributes).every(
      ([name, sent]) => held[name] === undefined || sameContent(plain(sent), plain(held[name])),
    ) && [...links].every(([name, sent]) => !isRecord(sent) || sent.id === (held[name] as typeof sent)?.id)
  );
}

/** The server returns some texts as numbers, and dates in another format. */
function plain(value: unknown): unknown {
  const isNumber = typeof value === 'string' && !Number.isNaN(Number(value || NaN));
  return isNumber ? Number(value) : (date.read(value) ?? '');
}
