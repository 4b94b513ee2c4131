import { defer, forkJoin, map, of, tap, type Observable } from 'rxjs';
import type { DataStore } from '../data-store';
import { sameContent } from '../fields/content';
import type { LinkDeclaration } from '../fields/declarations';
import type { AbstractModel } from '../models/abstract.model';
import type { Values } from './member-values';

/**
 * Lists with new rows of which nobody knows whether the server has made them, since its answer never came. Sent
 * again, they would stand there twice.
 */
export class LostRows {
  private lists: LinkDeclaration[] = [];

  constructor(private readonly store: DataStore) {}

  /** Notes the lists of a save that was not answered, while the new rows still stand in them. */
  note(owner: AbstractModel): void {
    this.lists = owner.hasMany.filter(({ propertyName }) =>
      listOf(owner, propertyName).some(({ id }) => !id),
    );
  }

  clear(): void {
    this.lists = [];
  }

  /** Whether a record that was read meanwhile is this row. The row then takes its id. */
  isFound(name: string, row: AbstractModel, record: AbstractModel): boolean {
    const isLost = !row.id && this.lists.some(({ propertyName }) => propertyName === name);
    if (!isLost || !saysTheSame(row, record)) return false;
    row.id = record.id;
    return true;
  }

  /** Looks for the rows at the server. Those that stand there get their ids, so that a save changes them. */
  find(owner: AbstractModel): Observable<unknown> {
    return defer(() => {
      if (!owner.id || !this.lists.length) return of(undefined);
      return forkJoin(this.lists.map((list) => this.findIn(list, owner))).pipe(tap(() => this.clear()));
    });
  }

  private findIn({ propertyName, relationship }: LinkDeclaration, owner: AbstractModel): Observable<void> {
    const query = { include: relationship, fields: relationship };
    return this.store.findRecord(owner.modelClass, owner.id, query).pipe(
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
