import { untracked } from '@angular/core';
import { FormArray, FormControl, type AbstractControl } from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';
import { concat, concatMap, defer, from, ignoreElements, of, tap, type Observable } from 'rxjs';
import { isRecord } from '../fields/linked-records';
import type { AbstractModel } from '../models/abstract.model';
import { findLost, identify } from '../models/lost-record';
import type { AbstractForm } from './AbstractForm';
import { isListRead, isSameRecord, modelOf, type Values } from './member-values';

/**
 * The rows in the lists of a form. The row of a record is a form of its own. Records whose rows were removed are kept
 * here until a save of the form: it deletes those that the server has by then, each by a request of its own.
 */
export class FormRows {
  private removed: { list: string; record: AbstractModel }[] = [];

  constructor(private readonly form: AbstractForm) {}

  listOf(name: string): FormArray | undefined {
    const isList = this.form.getFormFieldByName(name)?.formType === 'array';
    const member = isList ? this.form.controls[name] : null;
    return member instanceof FormArray ? member : undefined;
  }

  /** The place of the record's row; -1 without one. */
  placeOf(name: string, record: AbstractModel): number {
    return this.listOf(name)?.controls.findIndex((row) => standsFor(row, record)) ?? -1;
  }

  fill(list: FormArray, field: FieldOptions, records: (AbstractModel | string)[]): void {
    replaceRows(
      list,
      records.map((record) => this.newRow(field, record)),
    );
  }

  add(name: string, record: AbstractModel | string): AbstractControl | undefined {
    const list = this.listOf(name);
    if (!list) return undefined;
    this.forget(name, record);
    const row = this.newRow(this.form.getFormFieldByName(name)!, record);
    list.push(row);
    return row;
  }

  private newRow(field: FieldOptions, entity: AbstractModel | string): AbstractControl {
    if (!field.model && typeof entity === 'string') return new FormControl(entity);
    const record = entity as AbstractModel;
    const { datastore } = this.form;
    const row = (field.model ? datastore.createRecord(modelOf(datastore, field)) : record).getForm();
    // Only rows that are typed in the table itself can be wrong: the others are checked in their windows.
    row.generateForm(field.smart_table_mode !== 'inline', true);
    row.populateForm(record, true);
    return row;
  }

  /** Puts the records of a list that was read only now before the rows that were added meanwhile. */
  join(list: FormArray, field: FieldOptions, records: AbstractModel[]): void {
    const added = [...list.controls];
    const held = [...added.map(recordOf), ...this.removed.map(({ record }) => record)];
    for (const record of held.filter(isRecord)) identify(record, records);
    const read = records
      .filter((record) => !this.isRemoved(field.name!, record))
      .map((record) => added.find((row) => standsFor(row, record)) ?? this.newRow(field, record));
    replaceRows(list, [...new Set([...read, ...added])]);
  }

  removeAt(name: string, place: number): void {
    const list = this.listOf(name);
    const row = list?.at(place);
    if (!row) return;
    list!.removeAt(place);
    this.noteRemoved(name, recordOf(row));
  }

  remove(name: string, record: AbstractModel): void {
    const place = this.placeOf(name, record);
    if (place < 0) this.noteRemoved(name, record);
    else this.removeAt(name, place);
  }

  private noteRemoved(list: string, record?: AbstractModel): void {
    // Only a table's records are deleted with the save: other inputs unlink them, or have deleted them already.
    const isTable = this.form.getFormFieldByName(list)?.type === 'formArray';
    if (!isTable || !isRecord(record)) return;
    // The save deletes it last, and would not get there if the server kept refusing its changes.
    record.discardChanges();
    this.removed.push({ list, record });
  }

  /** Records of another list may have the same id. */
  private isRemoved(list: string, record: unknown): boolean {
    return this.removed.some((row) => row.list === list && isSameRecord(row.record, record));
  }

  private forget(list: string, record: unknown): void {
    this.removed = this.removed.filter((row) => row.list !== list || !isSameRecord(row.record, record));
  }

  forgetRemoved(): void {
    this.removed = [];
  }

  /** The records that the rows make of a list of `owner`; undefined for no change. */
  written({ controls }: FormArray, field: FieldOptions, owner: AbstractModel): AbstractModel[] | undefined {
    const name = field.name!;
    const held = ((owner as unknown as Values)[name] as AbstractModel[] | undefined) ?? [];
    const model = modelOf(this.form.datastore, field);
    const rows = controls.map((row) =>
      isForm(row) ? row.writtenEntry(model) : this.form.createEntity(model, row.value as Values),
    );
    const records = isListRead(owner, name)
      ? // A removed record stays linked until it is deleted.
        [...rows, ...held.filter((record) => record.id && this.isRemoved(name, record))]
      : // The list was not read and may have more members at the server: only new rows are added.
        [...held.filter(({ id }) => id), ...rows.filter(({ id }) => !id)];
    const isSame = records.length === held.length && records.every((one, place) => one === held[place]);
    return isSame ? undefined : records;
  }

  /** Looks up the removed records that may be stored. A save of their owner could unlink them, and hide them so. */
  findRemoved(): Observable<never> {
    return defer(() => concat(...this.removed.map(({ record }) => findLost(record))));
  }

  /** Deletes the removed records, and takes each out of its owner's list. What fails stays for the next time. */
  deleteRemoved(owner: AbstractModel): Observable<never> {
    const lists = owner as unknown as Record<string, AbstractModel[] | undefined>;
    return defer(() => from(this.removed)).pipe(
      concatMap(({ list, record }) =>
        (record.id ? this.form.datastore.deleteRecord(record.ownClass, record.id) : of(undefined)).pipe(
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

/** The value of a row that is no record, including the members that its form does not show. */
export function plainRow(row: AbstractControl): unknown {
  const [entity, value] = [recordOf(row), row.getRawValue() as unknown];
  return entity && !isRecord(entity) ? { ...(entity as object), ...(value as object) } : value;
}

const isForm = (row: AbstractControl): row is AbstractForm => 'writtenEntry' in row;

const recordOf = (row: AbstractControl) => (isForm(row) ? untracked(() => row.entity) : undefined);

const standsFor = (row: AbstractControl, record: AbstractModel) =>
  isForm(row) && isSameRecord(row.entity, record);

/** All at once: each call of `push` computes the value of the whole list anew. */
function replaceRows(list: FormArray, rows: AbstractControl[]): void {
  list.clear({ emitEvent: false });
  list.push(rows);
}
