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
import { ErrorResponse } from '../error-response';
import { copyContent, sameContent } from '../fields/content';
import { date } from '../fields/converters';
import type { LinkDeclaration } from '../fields/declarations';
import type { AbstractModel } from '../models/abstract.model';
import type { Values } from './member-values';

interface LostList {
  owner: AbstractModel;
  link: LinkDeclaration;
}

/** Far more than others create between two tries. */
const LATEST = { sort: '-id', page: { size: 50 } };

/**
 * New records, and lists with new rows, of which nobody knows whether the server has made them, since its answer
 * never came. Sent again, they would stand there twice.
 */
export class LostRows {
  /** Those of a record before those of its rows. */
  private lists: LostList[] = [];
  /** The record whose form it is, if it is new, with what the server was told of it. */
  private newcomer?: { record: AbstractModel; said: Values };

  constructor(private readonly store: DataStore) {}

  /** Notes the lists of a save that was not answered, while the new rows still stand in them. */
  note(owner: AbstractModel): void {
    this.lists = listsBelow(owner);
    this.newcomer = owner.id ? undefined : { record: owner, said: wordsOf(owner) };
  }

  clear(): void {
    this.lists = [];
    this.newcomer = undefined;
  }

  /** Whether a record that was read meanwhile is this row of its owner's list. The row then takes its id. */
  isFound(owner: AbstractModel, name: string, row: AbstractModel, record: AbstractModel): boolean {
    const isLost = this.lists.some((list) => list.owner === owner && list.link.propertyName === name);
    if (row.id || !isLost || !holds(record, wordsOf(row))) return false;
    row.id = record.id;
    return true;
  }

  /** Looks for them at the server. Those that stand there get their ids, so that a save changes them. */
  find(): Observable<unknown> {
    return defer(() => {
      if (!this.lists.length && !this.newcomer) return of(undefined);
      // A row's own list can be asked for only once the row has its id.
      return concat(
        this.findNewcomer(),
        from(this.lists).pipe(concatMap((list) => (list.owner.id ? this.findIn(list) : of(undefined)))),
      ).pipe(
        last(),
        tap(() => this.clear()),
      );
    });
  }

  private findNewcomer(): Observable<unknown> {
    if (!this.newcomer) return of(undefined);
    const { record, said } = this.newcomer;
    return this.store.findAll(record.ownClass, LATEST).pipe(
      map((latest) => {
        const found = latest.getModels().find((one) => one.ownClass === record.ownClass && holds(one, said));
        if (found) record.id = found.id;
      }),
      // Who may create records need not be allowed to list them.
      catchError((failure: unknown) =>
        failure instanceof ErrorResponse && !failure.leavesDoubt ? of(undefined) : throwError(() => failure),
      ),
    );
  }

  private findIn({ owner, link: { propertyName, relationship } }: LostList): Observable<void> {
    const query = { include: relationship, fields: relationship };
    return this.store.findRecord(owner.ownClass, owner.id, query).pipe(
      map((found) => {
        const rows = listOf(owner, propertyName);
        const strangers = listOf(found, propertyName).filter(({ id }) => !rows.some((row) => row.id === id));
        for (const row of rows.filter(({ id }) => !id)) {
          const place = strangers.findIndex((stranger) => holds(stranger, wordsOf(row)));
          if (place >= 0) row.id = strangers.splice(place, 1)[0].id;
        }
      }),
    );
  }
}

/** The lists with new rows, of the record and of all that its lists lead to. */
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

/** All that a record says of itself. */
function wordsOf(record: AbstractModel): Values {
  const values = record as unknown as Values;
  const names = [...record.getAttributeMetada().keys()].filter(
    (name) => name !== 'id' && values[name] !== undefined,
  );
  return Object.fromEntries(names.map((name) => [name, copyContent(values[name])]));
}

/** Whether a record holds all that was said. The server writes some texts as numbers, and picked days as texts. */
function holds(record: AbstractModel, said: Values): boolean {
  const held = record as unknown as Values;
  return Object.entries(said).every(
    ([name, value]) =>
      sameContent(date.read(value), date.read(held[name])) ||
      String(value ?? '') === String(held[name] ?? ''),
  );
}
