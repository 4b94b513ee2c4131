import { concatMap, defer, from, last, map, of, tap, type Observable } from 'rxjs';
import type { DataStore } from '../data-store';
import { sameContent } from '../fields/content';
import type { LinkDeclaration } from '../fields/declarations';
import type { AbstractModel } from '../models/abstract.model';
import type { Values } from './member-values';

interface LostList {
  owner: AbstractModel;
  link: LinkDeclaration;
}

/**
 * Lists with new rows of which nobody knows whether the server has made them, since its answer never came. Sent
 * again, they would stand there twice.
 */
export class LostRows {
  /** Those of a record before those of its rows. */
  private lists: LostList[] = [];

  constructor(private readonly store: DataStore) {}

  /** Notes the lists of a save that was not answered, while the new rows still stand in them. */
  note(owner: AbstractModel): void {
    this.lists = listsBelow(owner);
  }

  clear(): void {
    this.lists = [];
  }

  /** Whether a record that was read meanwhile is this row of its owner's list. The row then takes its id. */
  isFound(owner: AbstractModel, name: string, row: AbstractModel, record: AbstractModel): boolean {
    const isLost = this.lists.some((list) => list.owner === owner && list.link.propertyName === name);
    if (row.id || !isLost || !saysTheSame(row, record)) return false;
    row.id = record.id;
    return true;
  }

  /** Looks for the rows at the server. Those that stand there get their ids, so that a save changes them. */
  find(): Observable<unknown> {
    return defer(() => {
      if (!this.lists.length) return of(undefined);
      // A row's own list can be asked for only once the row has its id.
      return from(this.lists).pipe(
        concatMap((list) => (list.owner.id ? this.findIn(list) : of(undefined))),
        last(),
        tap(() => this.clear()),
      );
    });
  }

  private findIn({ owner, link: { propertyName, relationship } }: LostList): Observable<void> {
    const query = { include: relationship, fields: relationship };
    return this.store.findRecord(owner.ownClass, owner.id, query).pipe(
      map((found) => {
        const rows = listOf(owner, propertyName);
        const strangers = listOf(found, propertyName).filter(({ id }) => !rows.some((row) => row.id === id));
        for (const row of rows.filter(({ id }) => !id)) {
          const place = strangers.findIndex((stranger) => saysTheSame(row, stranger));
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

/** Whether a record holds all that a row has to say. The server writes some texts as numbers. */
function saysTheSame(row: AbstractModel, record: AbstractModel): boolean {
  const [said, held] = [row, record] as unknown as Values[];
  const names = [...row.getAttributeMetada().keys()].filter(
    (name) => name !== 'id' && said[name] !== undefined,
  );
  return names.every(
    (name) => sameContent(said[name], held[name]) || String(said[name] ?? '') === String(held[name] ?? ''),
  );
}
