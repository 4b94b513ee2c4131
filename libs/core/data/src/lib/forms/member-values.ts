import { FormArray, FormGroup, type AbstractControl } from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';
import { sameContent } from '../fields/content';
import type { DataStore } from '../data-store';
import { isRecord, modelOfField } from '../fields/linked-records';
import { RECORD_STATE } from '../fields/record-state';
import type { AbstractModel, ModelClass } from '../models/abstract.model';

export type Values = Record<string, unknown>;

/** Whether a record's list is loaded, or was set by the app. */
export const isListRead = (record: AbstractModel, name: string): boolean =>
  !record.id || record[RECORD_STATE].links.isRead(name);

/** The class of the records that a field holds. Throws without one. */
export function modelOf(store: DataStore, field: FieldOptions): ModelClass {
  const model = modelOfField(store, field);
  if (!model)
    throw new Error(`No model is registered as "${String(field.model)}" for the field "${field.name}"`);
  return model;
}

export const isBlank = (value: unknown): value is null | undefined | '' =>
  value === null || value === undefined || value === '';

/** Whether a value counts as empty for field options such as `nullable`. */
export const isEmpty = (value: unknown) => isBlank(value) || value === 0 || value === false;

export const isJson = ({ options }: FieldOptions) => (options as Values | undefined)?.language === 'json';

/** The value of a JSON text; null for an empty text, undefined for an invalid one. */
export function parseJson(text: string): unknown {
  try {
    return text.trim() ? JSON.parse(text) : null;
  } catch {
    return undefined;
  }
}

/** Converts the value of a form member into that of the attribute. The members of JSON fields hold a text. */
export function writtenValue(field: FieldOptions, value: unknown): unknown {
  if (field.write) return field.write(value);
  return isJson(field) && typeof value === 'string' ? parseJson(value) : value;
}

/** Whether a member holds an unfinished date or JSON text, which counts neither as a value nor as empty. */
export const isHalfTyped = (member: AbstractControl, field: FieldOptions): boolean =>
  member.hasError('invalidDate') ||
  (!isBlank(member.value) && writtenValue(field, member.value) === undefined);

/** Whether a member's value equals the record's. A group is compared only in the controls that it has. */
export function isUnchanged(member: AbstractControl, held: unknown, field?: FieldOptions): boolean {
  if (member instanceof FormGroup) {
    return Object.entries(member.controls).every(([name, part]) =>
      isUnchanged(part, (held as Values | null | undefined)?.[name]),
    );
  }
  if (member instanceof FormArray) {
    const rows = Array.isArray(held) ? held : [];
    return (
      rows.length === member.length && member.controls.every((row, place) => isUnchanged(row, rows[place]))
    );
  }
  const { value } = member;
  if (value === held || (isBlank(value) && isBlank(held))) return true;
  return field
    ? sameContent(writtenValue(field, value), writtenValue(field, held))
    : sameContent(value, held);
}

/** The ids of the records that a link's value stands for: records, plain values or ids, one or many. */
export function idsOf(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(idsOf);
  const id = typeof value === 'object' && value ? (value as { id?: unknown }).id : value;
  return isBlank(id) ? [] : [String(id)];
}

/** Whether two records, or what stands for them, are the same one. New records are only the same as themselves. */
export function isSameRecord(one: unknown, other: unknown): boolean {
  if (!one || !other) return false;
  return one === other || (idsOf(one).length > 0 && idsOf(one)[0] === idsOf(other)[0]);
}

export const hasContent = (value: unknown): boolean =>
  typeof value === 'object' && value !== null && !isRecord(value)
    ? Object.values(value).some(hasContent)
    : !isEmpty(value);
