import {
  catchError,
  concat,
  concatMap,
  defer,
  from,
  last,
  map,
  of,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import type { DataStore } from '../data-store';
import { whyFailed } from '../error-response';
import { copyContent, sameContent } from '../fields/content';
import { date } from '../fields/converters';
import type { LinkDeclaration } from '../fields/declarations';
import type { AbstractModel } from '../models/abstract.model';
import type { Values } from './member-values';

interface LostList {
  owner: AbstractModel;
  link: LinkDeclaration;
}

/** Enough to include a lost record although other users have created some since. */
const LATEST = { sort: '-id', page: { size: 50 } };

/**
 * New records, and lists with new rows, whose save had no clear answer (`leavesDoubt`). They are looked up at the
 * server before the next save, which would otherwise create them a second time.
 */
export class LostRows {
  /** A record's own lists come before those of its rows. */
  private lists: LostList[] = [];
  /** The form's own record, if it is new, with the values that were sent. */
  private newRecord?: { record: AbstractModel; sent: Values };

  constructor(private readonly store: DataStore) {}

  /** Notes the lists of such a save. Call it before `discardChanges` removes their new rows. */
  note(owner: AbstractModel): void {
    this.lists = listsBelow(owner);
    this.newRecord = owner.id ? undefined : { record: owner, sent: valuesOf(owner) };
  }

  clear(): void {
    this.lists = [];
    this.newRecord = undefined;
  }

  /** Whether a record that was read meanwhile is this row of its owner's list. The row then takes its id. */
  isFound(owner: AbstractModel, name: string, row: AbstractModel, record: AbstractModel): boolean {
    const isLost = this.lists.some((list) => list.owner === owner && list.link.propertyName === name);
    if (row.id || !isLost || !matches(record, valuesOf(row))) return false;
    row.id = record.id;
    return true;
  }

  /** Looks the new records up at the server. Those that exist get their ids, so that a save changes them. */
  find(): Observable<unknown> {
    return defer(() => {
      if (!this.lists.length && !this.newRecord) return of(undefined);
      // A row's own list can be asked for only once the row has its id.
      return concat(
        this.findNewRecord(),
        from(this.lists).pipe(concatMap((list) => (list.owner.id ? this.findIn(list) : of(undefined)))),
      ).pipe(
        last(),
        tap(() => this.clear()),
      );
    });
  }

  private findNewRecord(): Observable<unknown> {
    if (!this.newRecord) return of(undefined);
    const { record, sent } = this.newRecord;
    return this.store.findAll(record.ownClass, LATEST).pipe(
      map((latest) => {
        const found = latest
          .getModels()
          .find((one) => one.ownClass === record.ownClass && matches(one, sent));
        if (found) record.id = found.id;
      }),
      // A user who may create records may lack the right to list them.
      catchError((failure: unknown) =>
        whyFailed(failure).isRefused ? of(undefined) : throwError(() => failure),
      ),
    );
  }

  private findIn({ owner, link: { propertyName, relationship } }: LostList): Observable<void> {
    const query = { include: relationship, fields: relationship };
    return this.store.findRecord(owner.ownClass, owner.id, query).pipe(
      map((found) => {
        const rows = listOf(owner, propertyName);
        const unclaimed = listOf(found, propertyName).filter(({ id }) => !rows.some((row) => row.id === id));
        for (const row of rows.filter(({ id }) => !id)) {
          const place = unclaimed.findIndex((one) => matches(one, valuesOf(row)));
          if (place >= 0) row.id = unclaimed.splice(place, 1)[0]!.id;
        }
      }),
    );
  }
}

/** The lists with new rows, of the record and of all records in its lists. */
function listsBelow(owner: AbstractModel, seen = new Set<AbstractModel>()): LostList[] {
  if (seen.has(owner)) return [];
  seen.add(owner);
  const own = owner.hasMany
    .filter(({ propertyName }) => listOf(owner, propertyName).some(({ id }) => !id))
    .map((link) => ({ owner, link }));
  return [...own, ...owner.getHasManyEntities().flatMap((row) => listsBelow(row, seen))];
}

const listOf = (owner: AbstractModel, name: string) =>
  ((owner as unknown as Values)[name] as AbstractModel[] | undefined) ?? [];

/** The attributes of a record that have a value, except its id. */
function valuesOf(record: AbstractModel): Values {
  const values = record as unknown as Values;
  const names = [...record.getAttributeMetada().keys()].filter(
    (name) => name !== 'id' && values[name] !== undefined,
  );
  return Object.fromEntries(names.map((name) => [name, copyContent(values[name])]));
}

/** Whether a record has all these values. The server returns some texts as numbers, and picked days as texts. */
function matches(record: AbstractModel, values: Values): boolean {
  const held = record as unknown as Values;
  return Object.entries(values).every(
    ([name, value]) =>
      sameContent(date.read(value), date.read(held[name])) ||
      String(value ?? '') === String(held[name] ?? ''),
  );
}
