import { signal } from '@angular/core';
import { FormArray, FormControl, FormGroup, type AbstractControl } from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';
import type { DataStore } from '../data-store';
import type { AbstractModel, ModelClass } from '../models/abstract.model';
import { defaultDisplayGroups, type DisplayColumn } from '../models/display-groups';

type Values = Record<string, unknown>;

const isEmpty = (value: unknown) =>
  value === null || value === undefined || value === '' || value === 0 || value === false;
/** Inputs that pick an existing record, so that the record's own fields need no filling in. */
const PICKING_INPUTS = ['select', 'relationship_checkbox', 'ngSelect'];

/** A form made from the field options of a model class; it fills itself from a record and writes back. */
export class AbstractForm extends FormGroup {
  formFields: FieldOptions[] = [];
  displayGroups: DisplayColumn[] = defaultDisplayGroups();
  /** The record that the form was filled from last. */
  entity?: AbstractModel;
  formSubmittedSuccess = false;

  private readonly attempts = signal(0);
  private readonly submitting = signal(false);

  constructor(readonly datastore: DataStore) {
    super({});
  }

  get formSubmitAttempts(): number {
    return this.attempts();
  }
  set formSubmitAttempts(count: number) {
    this.attempts.set(count);
  }

  get formSubmiting(): boolean {
    return this.submitting();
  }
  set formSubmiting(running: boolean) {
    this.submitting.set(running);
  }

  /** Makes one member per field; a member that stands already stays. */
  generateForm(ignore_validation = false, ignore_recursion = false): void {
    for (const field of this.formFields) {
      const member = this.makeMember(field, ignore_validation, ignore_recursion);
      if (member) this.registerControl(field.name!, member);
    }
    this.updateValueAndValidity();
  }

  private makeMember(field: FieldOptions, unchecked: boolean, flat: boolean): AbstractControl | undefined {
    if (field.formType === 'array') return flat ? undefined : new FormArray<AbstractControl>([]);
    if (field.formType === 'group') {
      if (flat) return undefined;
      return isNestedForm(field) ? this.nestedForm(field, unchecked) : new FormGroup({});
    }
    if (field.type === 'jsonLogic') return undefined;
    return new FormControl(isEmpty(field.value) ? null : field.value, unchecked ? null : field.validators);
  }

  private nestedForm(field: FieldOptions, unchecked: boolean): AbstractForm {
    const form = this.emptyRecord(field).getForm();
    form.generateForm(unchecked || PICKING_INPUTS.includes(field.type));
    return form;
  }

  private emptyRecord(field: FieldOptions): AbstractModel {
    return this.datastore.createRecord(this.modelOf(field));
  }

  private modelOf(field: FieldOptions): ModelClass {
    const { model } = field;
    const found = typeof model === 'string' ? this.datastore.modelOfType(model) : model;
    if (!found) throw new Error(`No model is registered as "${String(model)}" for the field "${field.name}"`);
    return found as ModelClass;
  }

  /** Fills the members from the record. Answers false without one. */
  populateForm(entity?: AbstractModel | null, ignore_recursion = false): boolean {
    if (!entity) return false;
    this.entity = entity;
    const record = entity as unknown as Values;
    for (const field of this.formFields) this.fillMember(field, record[field.name!], ignore_recursion);
    return true;
  }

  private fillMember(field: FieldOptions, value: unknown, flat: boolean): void {
    const member = this.get([field.name!]);
    if (value === undefined || !member) return;
    if (field.formType === 'array') {
      if (!Array.isArray(value) || !(member instanceof FormArray)) return;
      this.clearFormArray(member);
      if (!flat) for (const element of value) this.pushToFormArrayAttribute(field.name!, element);
    } else if (field.formType === 'group') {
      if (!flat && member instanceof AbstractForm) member.populateForm(value as AbstractModel | null);
    } else {
      member.setValue(value);
    }
  }

  /** Writes every member into the record. Saves nothing. */
  updateModel(entity: AbstractModel): void {
    const record = entity as unknown as Values;
    for (const name of Object.keys(this.value as Values)) {
      const field = this.getFormFieldByName(name);
      if (!field) continue;
      const written = this.writtenValue(field, this.controls[name], entity);
      if (written !== undefined) record[name] = written;
    }
  }

  /** What a member leaves in the record; undefined leaves the record's field as it is. */
  private writtenValue(field: FieldOptions, member: AbstractControl, entity: AbstractModel): unknown {
    if (member instanceof FormArray) {
      const held = (entity as unknown as Values)[field.name!];
      // A list that no answer brought may hold records at the server: an empty form says nothing of them.
      if (held === undefined && member.length === 0) return undefined;
      // Rows of an attribute are plain values: only a link leads to records.
      const isLink = field.model && entity.hasMany.some((link) => link.propertyName === field.name);
      return isLink ? member.controls.map((entry) => this.recordOf(field, entry)) : member.value;
    }
    if (member instanceof AbstractForm) return this.writtenRecord(field, member);
    if (member instanceof FormGroup) {
      // Its inputs come with the screen; one that was never shown has nothing to say.
      return Object.keys(member.controls).length ? member.value : undefined;
    }
    return this.writtenPlainValue(field, member.value, entity);
  }

  private writtenRecord(field: FieldOptions, form: AbstractForm): AbstractModel | null | undefined {
    const isFilled = !PICKING_INPUTS.includes(field.type) && hasContent(form.value);
    if (isEmpty(form.recordKey) && !isFilled) return form.entity?.id ? null : undefined;
    return this.recordOf(field, form);
  }

  /** A new record of the field's model with the id and the values of a nested form. */
  private recordOf(field: FieldOptions, member: AbstractControl): AbstractModel {
    const model = this.modelOf(field);
    if (!(member instanceof AbstractForm)) return this.createEntity(model, member.value as Values);
    const record = this.createEntity(model, { id: member.recordKey });
    member.updateModel(record);
    return record;
  }

  /** The id of the record that the form stands for. Some classes keep it out of their forms. */
  private get recordKey(): unknown {
    const { id, pk } = this.value as Values;
    if (!isEmpty(id)) return id;
    return this.contains('id') ? pk : (pk ?? this.entity?.id);
  }

  private writtenPlainValue(field: FieldOptions, value: unknown, entity: AbstractModel): unknown {
    const name = field.name!;
    const filledFrom = this.entity as unknown as Values | undefined;
    const known = (entity as unknown as Values)[name] ?? filledFrom?.[name] ?? null;
    // What was never there and never entered is no change, and a record saved meanwhile keeps its id.
    if (value === null && (known === null || name === 'id')) return undefined;
    const settings = field.options as { language?: string } | undefined;
    const written = settings?.language === 'json' && typeof value === 'string' ? parseJson(value) : value;
    const isLink = entity.belongsTo.some((link) => link.propertyName === name);
    if (isEmpty(written)) {
      if (isLink) return known ? null : undefined;
      return field.nullable ? null : written;
    }
    if (isLink && field.model && (typeof written === 'string' || typeof written === 'number')) {
      return this.datastore.createRecord(this.modelOf(field), { id: String(written) });
    }
    return written;
  }

  /** A new record made from a map of its values; `id` or `pk` becomes its id. */
  createEntity<T extends AbstractModel>(model: ModelClass<T>, data: Values): T {
    const { id, pk, ...members } = data;
    const key = isEmpty(id) ? pk : id;
    return this.datastore.createRecord(model, isEmpty(key) ? members : { ...members, id: String(key) });
  }

  getFormFieldByName(name: string): FieldOptions | undefined {
    return this.formFields.find((field) => field.name === name);
  }

  clearFormArray(list: FormArray): void {
    list.clear();
  }

  /** Appends a record, or a text where the field has no model, to a list member. */
  pushToFormArrayAttribute(formKey: string, entity: AbstractModel | string): void {
    const field = this.getFormFieldByName(formKey);
    const list = this.listMember(formKey);
    if (!field || !list) return;
    if (!field.model && typeof entity === 'string') {
      list.push(new FormControl(entity));
      return;
    }
    const record = entity as AbstractModel;
    list.push(this.entryForm(field.model ? this.emptyRecord(field) : record, record));
  }

  private entryForm(pattern: AbstractModel, record: AbstractModel): AbstractForm {
    const form = pattern.getForm();
    form.generateForm(true, true);
    form.populateForm(record, true);
    return form;
  }

  formArrayRemoveAt(formKey: string, position: number): void {
    this.listMember(formKey)?.removeAt(position);
  }

  doesEntityHasRelationship(formKey: string, entity: AbstractModel): boolean {
    return this.entriesOf(formKey).some((entry) => entry['id'] === entity.id);
  }

  /** Follows a relationship checkbox: ticked, the record joins the list; unticked, it leaves. */
  checkboxRelationListener(event: Event, formKey: string, entity: AbstractModel): void {
    const list = this.listMember(formKey);
    const field = this.getFormFieldByName(formKey);
    if (!list || !field) return;
    if ((event.target as HTMLInputElement).checked) {
      list.push(this.entryForm(this.emptyRecord(field), entity));
      return;
    }
    for (let place = list.length - 1; place >= 0; place--) {
      if ((list.at(place).value as Values)['id'] === entity.id) list.removeAt(place);
    }
  }

  /** The candidates that the list member does not hold yet. */
  getAttributeHasManyDifference<T extends AbstractModel>(formKey: string, fullArray: T[]): T[] {
    const held = new Set(this.entriesOf(formKey).map((entry) => entry['pk'] ?? entry['id']));
    return fullArray.filter((candidate) => !held.has(candidate.pk));
  }

  private entriesOf(formKey: string): Values[] {
    return (this.listMember(formKey)?.value as Values[] | undefined) ?? [];
  }

  private listMember(formKey: string): FormArray | undefined {
    const member = this.getFormFieldByName(formKey)?.formType === 'array' ? this.get([formKey]) : null;
    return member instanceof FormArray ? member : undefined;
  }

  override toString(): string {
    return `#${(this.value as Values)['pk'] ?? ''}`;
  }
}

const isNestedForm = (field: FieldOptions) => Boolean(field.model) && !field.copyOptions;

const hasContent = (value: unknown): boolean =>
  typeof value === 'object' && value !== null ? Object.values(value).some(hasContent) : !isEmpty(value);

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** The form of a record's class, with its field list and sections; the members come with `generateForm`. */
export function buildForm(record: AbstractModel): AbstractForm {
  const form = new AbstractForm(record.service);
  const fields = [...record.extraOptions].map(([name, options], place) => {
    options.name = name;
    options.sort ||= place;
    options.displayGroup ||= 'default';
    return options;
  });
  fields.sort((one, other) => one.sort! - other.sort!);
  if (record.getAttributeMetada().has('id')) fields.unshift({ name: 'id', type: 'hidden' });
  form.formFields = fields;
  for (const group of record.displayGroups.flatMap((column) => column.groups)) {
    group.fields = fields.filter((field) => field.displayGroup === group.name);
  }
  form.displayGroups = record.displayGroups;
  return form;
}
