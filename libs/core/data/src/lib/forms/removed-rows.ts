import { concatMap, defer, from, ignoreElements, tap, type Observable } from 'rxjs';
import type { DataStore } from '../data-store';
import type { AbstractModel } from '../models/abstract.model';
import { isSameRecord } from './member-values';

/** Stored records whose rows were taken out of a form, until each is deleted by a request of its own. */
export class RemovedRows {
  private rows: { list: string; record: AbstractModel }[] = [];

  constructor(private readonly store: DataStore) {}

  add(list: string, record: AbstractModel): void {
    this.rows.push({ list, record });
  }

  /** Records of another list may have the same id. */
  has(list: string, record: unknown): boolean {
    return this.rows.some((row) => row.list === list && isSameRecord(row.record, record));
  }

  forget(list: string, record: unknown): void {
    this.rows = this.rows.filter((row) => row.list !== list || !isSameRecord(row.record, record));
  }

  clear(): void {
    this.rows = [];
  }

  /** Deletes the records, and takes each out of its owner's list. What fails stays for the next time. */
  deleteFrom(owner: AbstractModel): Observable<never> {
    const lists = owner as unknown as Record<string, AbstractModel[] | undefined>;
    return defer(() => from(this.rows)).pipe(
      concatMap(({ list, record }) =>
        this.store.deleteRecord(record.ownClass, record.id).pipe(
          tap(() => {
            this.forget(list, record);
            const left = lists[list]?.filter((other) => !isSameRecord(other, record));
            if (left) lists[list] = left;
          }),
        ),
      ),
      ignoreElements(),
    );
  }
}
