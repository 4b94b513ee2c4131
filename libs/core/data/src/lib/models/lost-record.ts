import { catchError, defer, EMPTY, ignoreElements, tap, type Observable } from 'rxjs';
import { whyFailed } from '../error-response';
import { sameContent } from '../fields/content';
import { date } from '../fields/converters';
import { isRecord } from '../fields/linked-records';
import { RECORD_STATE, type Sent } from '../fields/record-state';
import type { AbstractModel } from './abstract.model';

/** Enough to include a lost record although other users have created some since. */
const LATEST = { sort: '-id', page: { size: 50 } };

/** The phone's clock may be fast by this much where `serverTime` doesn't know the server's. */
const MOST_CLOCK_ERROR_MS = 60 * 1000;

/** The records that this page has created, by type and id: a lost one may be equal, but is none of them. */
const created = new Set<string>();

const keyOf = ({ ownClass, id }: AbstractModel) => `${ownClass.type} ${id}`;

export function noteCreated(record: AbstractModel): void {
  created.add(keyOf(record));
}

/** Notes what the save of a new record has sent, if it got no clear answer: the server may have created the record. */
export function noteLost(record: AbstractModel, sent: Sent): void {
  const { recognisedBy } = record.ownClass;
  if (recognisedBy?.length === 0) return;
  const names = recognisedBy ?? Object.keys(sent.attributes);
  const attributes = Object.fromEntries(names.map((name) => [name, sent.attributes[name]]));
  (record[RECORD_STATE].lost ??= []).push({ ...sent, attributes });
}

/**
 * Looks a new record up at the server if a save of it got no clear answer. If it was created, it gets its id, so that
 * the next save changes it in place of creating another.
 */
export function findLost(record: AbstractModel): Observable<never> {
  return defer(() => {
    const state = record[RECORD_STATE];
    if (record.id || !state.lost || state.isSought) return EMPTY;
    return record.service.findAll(record.ownClass, LATEST).pipe(
      tap((latest) => {
        identify(record, latest.getModels());
        state.isSought = true;
      }),
      catchError((failure: unknown) => {
        // A user who may create records may lack the right to list them.
        if (whyFailed(failure).isForbidden) return EMPTY;
        throw failure;
      }),
      ignoreElements(),
    );
  });
}

/** Gives a new record the id of the one that a lost save of it has created, if that is among those that were read. */
export function identify(record: AbstractModel, latest: AbstractModel[]): void {
  const { lost } = record[RECORD_STATE];
  if (record.id || !lost) return;
  const found = latest.find(
    (one) =>
      one.ownClass === record.ownClass &&
      !created.has(keyOf(one)) &&
      lost.some((sent) => isNewer(one, sent) && isAlike(one, sent)),
  );
  if (!found) return;
  record.id = found.id;
  noteCreated(record);
}

/** Whether a record was created after that save had begun. It counts as older if its time is not told. */
function isNewer(found: AbstractModel, { begun }: Sent): boolean {
  const time = date.read((found as { created?: unknown }).created);
  return Number(time) > Number(begun) - MOST_CLOCK_ERROR_MS;
}

/** Whether a record has the attributes that were sent, and links to the same single records. */
function isAlike(found: AbstractModel, { attributes, links }: Sent): boolean {
  const held = found as unknown as Record<string, unknown>;
  return (
    // Passwords and the like are never sent back.
    Object.entries(attributes).every(
      ([name, sent]) => held[name] === undefined || isSame(sent, held[name]),
    ) && [...links].every(([name, sent]) => !isRecord(sent) || sent.id === (held[name] as typeof sent)?.id)
  );
}

/** The server may return a text as a number, a price with other decimals, and a date in another format. */
const isSame = (sent: unknown, held: unknown) =>
  typeof sent === 'number' || typeof held === 'number'
    ? Number(sent) === Number(held)
    : sameContent(plain(sent), plain(held));

/** "5.50" becomes "5.5", but "012" remains another text than "12". */
function plain(value: unknown): unknown {
  if (typeof value !== 'string') return value ?? '';
  return /^\d{4}-\d\d-/.test(value) ? date.read(value) : value.replace(/^(-?\d+(\.\d*[1-9])?)\.?0*$/, '$1');
}
