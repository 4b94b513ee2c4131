import { signal, untracked } from '@angular/core';
import {
  FormArray,
  FormControl,
  FormGroup,
  Validators,
  type AbstractControl,
  type ValidatorFn,
} from '@angular/forms';
import type { FieldOptions } from '@qov/core/decorator';
import {
  catchError,
  concat,
  defer,
  endWith,
  finalize,
  map,
  of,
  switchMap,
  tap,
  throwError,
  type Observable,
} from 'rxjs';
import type { DataStore } from '../data-store';
import { whyFailed } from '../error-response';
import { copyContent, sameContent } from '../fields/content';
import { declarationsOf, type LinkDeclaration } from '../fields/declarations';
import { isRecord, linkedRecords } from '../fields/linked-records';
import { RECORD_STATE } from '../fields/record-state';
import type { AbstractModel, ModelClass } from '../models/abstract.model';
import { defaultDisplayGroups, type DisplayColumn } from '../models/display-groups';
import type { Query } from '../query';
import { QOVValidators } from '../validators/QOVValidators';
import { FormRows, plainRow } from './form-rows';
import {
  hasContent,
  idsOf,
  isEmpty,
  isHalfTyped,
  isJson,
  isListRead,
  isSameRecord,
  isUnchanged,
  modelOf,
  writtenValue,
  type Values,
} from './member-values';

/** Inputs that pick an existing record, so that the record's own fields need no filling in. */
const PICKING_INPUTS = ['select', 'relationship_checkbox', 'ngSelect'];

const startValue = ({ value }: FieldOptions) => (isEmpty(value) ? null : copyContent(value));

/**
 * A form made from the field options of a model class. It fills itself from a record, writes back what was
 * changed, and saves the record with the rows that were added and removed.
 */
export class AbstractForm extends FormGroup {
  formFields: FieldOptions[] = [];
  displayGroups: DisplayColumn[] = defaultDisplayGroups();

  private readonly attempts = signal(0);
  private readonly submitting = signal(false);
  private readonly ended = signal(0);
  private readonly record = signal<AbstractModel | undefined>(undefined);
  private readonly filled = signal(0);

  /** How many saves have ended, well or not. */
  readonly savesEnded = this.ended.asReadonly();
  /** Counts how often the form was filled. Inputs that show more than their control's value follow it. */
  readonly fillings = this.filled.asReadonly();

  /**
   * By field: the record's value when the form was last filled or saved. A member that still holds it is not
   * written back.
   */
  private readonly known = new Map<string, unknown>();
  private readonly rows = new FormRows(this);

  constructor(readonly datastore: DataStore) {
    super({});
  }

  /**
   * The record that the form was last filled from. The form of a row or a linked record creates one, if it has none,
   * when the parent form writes its values. Reads a signal.
   */
  get entity(): AbstractModel | undefined {
    return this.record();
  }

  /** Whether the server has stored the record, or may have: a save is running or ended without a clear answer. */
  get mayBeStored(): boolean {
    return Boolean(this.entity?.id) || this.formSubmiting || Boolean(this.entity?.[RECORD_STATE].lost);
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
    if (!running && untracked(this.submitting)) this.ended.update((count) => count + 1);
    this.submitting.set(running);
  }

  /** Makes one member per field; an existing member stays. */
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
      return field.model && !field.copyOptions ? this.nestedForm(field, unchecked) : new FormGroup({});
    }
    return new FormControl(startValue(field), unchecked ? null : this.validatorsOf(field));
  }

  private validatorsOf(field: FieldOptions): ValidatorFn[] {
    const validators = [...(field.required ? [Validators.required] : []), ...(field.validators ?? [])];
    if (!isJson(field)) return validators;
    // Invalid JSON from the server must not block the save; invalid JSON that was typed must.
    return [
      ...validators,
      (control) => (control.value === this.known.get(field.name!) ? null : QOVValidators.json(control)),
    ];
  }

  private nestedForm(field: FieldOptions, unchecked: boolean): AbstractForm {
    const form = this.datastore.createRecord(modelOf(this.datastore, field)).getForm();
    form.generateForm(unchecked || PICKING_INPUTS.includes(field.type));
    return form;
  }

  /**
   * Fills the members from the record. Returns false without one. A member for which the record has no value is
   * emptied or, for a new record, gets its start value. It stays as it is if the form was last filled from this
   * record too, or if it had no record yet and gets a new one.
   */
  populateForm(entity?: AbstractModel | null, ignore_recursion = false): boolean {
    if (!entity) return false;
    const before = untracked(this.record);
    const isOther = before ? before !== entity : Boolean(entity.id);
    if (isOther) this.known.clear();
    this.rows.forgetRemoved();
    this.record.set(entity);
    for (const field of this.formFields) {
      const value = (entity as unknown as Values)[field.name!];
      if (value !== undefined) this.fillMember(field, value, ignore_recursion);
      else if (isOther) this.emptyMember(field, !entity.id, ignore_recursion);
    }
    if (ignore_recursion) this.updateValueAndValidity();
    this.filled.update((count) => count + 1);
    return true;
  }

  private emptyMember(field: FieldOptions, isNew: boolean, flat: boolean): void {
    const member = this.controls[field.name!];
    if (member instanceof FormArray) this.clearFormArray(member);
    else if (member instanceof FormGroup) member.reset();
    else member?.setValue(isNew ? startValue(field) : null, { onlySelf: flat });
  }

  private fillMember(field: FieldOptions, value: unknown, flat: boolean): void {
    const member = this.controls[field.name!];
    if (!member) return;
    this.known.set(field.name!, copyContent(value));
    if (member instanceof FormArray) {
      this.rows.fill(member, field, !flat && Array.isArray(value) ? value : []);
    } else if (member instanceof AbstractForm) {
      if (!flat && !member.populateForm(value as AbstractModel | null)) member.reset();
    } else if (member instanceof FormGroup) {
      // The form builder adds this group's controls, and they may still hold another record's values.
      member.reset(value ?? {});
    } else {
      // The rows of a list are flat. With thousands of them, checking a row after each of its fields takes seconds.
      member.setValue(copyContent(value), { onlySelf: flat });
    }
  }

  override reset(...settings: Parameters<FormGroup['reset']>): void {
    // An emptied form stands for no record any more.
    this.record.set(undefined);
    this.known.clear();
    this.rows.forgetRemoved();
    super.reset(...settings);
  }

  /** Writes the changed members into the record, without saving it. */
  updateModel(entity: AbstractModel): void {
    const isOwn = entity === untracked(this.record);
    for (const [name, member] of Object.entries(this.controls)) {
      const field = this.getFormFieldByName(name);
      if (!field) continue;
      const link = linkOf(entity, name);
      const known = isOwn ? this.known.get(name) : undefined;
      // The server may have a value in doubt, so that an emptied member must be written too.
      if (!link && isUnchanged(member, known, field) && !entity[RECORD_STATE].isInDoubt(name)) continue;
      const written = link
        ? this.writtenLink(field, member, link, known, entity)
        : this.writtenAttribute(field, member, (entity as unknown as Values)[name]);
      if (written !== undefined) (entity as unknown as Values)[name] = written;
    }
  }

  /** The value that a member writes into its attribute; undefined for no change. */
  private writtenAttribute(field: FieldOptions, member: AbstractControl, held: unknown): unknown {
    if (isHalfTyped(member, field)) return undefined;
    if (member instanceof FormArray) return member.controls.map(plainRow);
    // The record may hold values for which the form has no control, such as those that an ERP has added.
    if (member instanceof FormGroup)
      return { ...(held as object | null), ...(member.getRawValue() as object) };
    const value = writtenValue(field, member.getRawValue());
    return field.nullable && value !== undefined && isEmpty(value) ? null : value;
  }

  private writtenLink(
    field: FieldOptions,
    member: AbstractControl,
    link: LinkDeclaration,
    known: unknown,
    entity: AbstractModel,
  ): unknown {
    const held = (entity as unknown as Values)[field.name!];
    if (member instanceof FormArray) return this.rows.written(member, field, entity);
    if (member instanceof AbstractForm) return this.writtenRecord(field, member, idsOf(known)[0], held);
    if (entity.hasMany.includes(link) && !isListRead(entity, field.name!)) return undefined;
    const chosen = member.value as unknown;
    const ids = idsOf(chosen);
    if (sameContent(ids, idsOf(known))) return undefined;
    if (!ids.length) return Array.isArray(known) ? [] : null;
    const records = [held, known].flat();
    const pick = (one: unknown) => records.find((record) => isSameRecord(record, one)) ?? one;
    return linkedRecords(
      this.datastore,
      entity.ownClass,
      link,
      Array.isArray(chosen) ? chosen.map(pick) : pick(chosen),
    );
  }

  private writtenRecord(field: FieldOptions, form: AbstractForm, knownId: string | undefined, held: unknown) {
    const id = form.recordId;
    const isPicked = PICKING_INPUTS.includes(field.type);
    if (!id) {
      if (knownId) return null;
      return isPicked || !hasContent(form.getRawValue())
        ? undefined
        : form.writtenEntry(modelOf(this.datastore, field));
    }
    const model = modelOf(this.datastore, field);
    const isHeld = isSameRecord(held, id);
    // The member still has its former choice, and others have changed the link.
    if (!isHeld && id === knownId) return undefined;
    const own = untracked(form.record);
    const record = isHeld ? (held as AbstractModel) : isSameRecord(own, id) ? own : undefined;
    if (isHeld && !isPicked && record === own) form.updateModel(record!);
    if (record?.modelClass.type === model.type) return isHeld ? undefined : record;
    // The server expects the type that the field names, even for a record of a more specific one.
    const names = record ? [...declarationsOf(model).attributes.keys()] : [];
    const values = names.map((name) => [name, (record as unknown as Values)[name]] as const);
    return this.createEntity(model, { ...Object.fromEntries(values), id });
  }

  /** The record behind a row or a nested form, with the form's values in it. The form keeps it for the next save. */
  writtenEntry(model: ModelClass): AbstractModel {
    const held = untracked(this.record);
    const record = isRecord(held) ? held : this.createEntity(model, { id: this.recordId });
    this.updateModel(record);
    this.record.set(record);
    // A failed save takes back the changes of the whole form's record alone: this one keeps what was written.
    for (const [name, value] of Object.entries(this.getRawValue() as Values)) this.known.set(name, value);
    return record;
  }

  /** The id of the record that the form stands for. Some classes keep it out of their forms. */
  private get recordId(): string | undefined {
    return idsOf(this.contains('id') ? this.controls.id!.value : untracked(this.record))[0];
  }

  /** A new record made from a map of its values; `id` or `pk` becomes its id. */
  createEntity<T extends AbstractModel>(model: ModelClass<T>, data: Values): T {
    const { id, pk, ...members } = data;
    const key = isEmpty(id) ? pk : id;
    return this.datastore.createRecord(model, isEmpty(key) ? members : { ...members, id: String(key) });
  }

  /**
   * Saves the form's record: writes what was changed into it, sends it with its new rows and then deletes the
   * records of removed rows. After a refused save the record has its last read or saved values again; what was typed
   * stays in the form for the next try, and what is typed meanwhile stays changed. Fails where a field is wrong.
   */
  save(query?: Query | null): Observable<AbstractModel> {
    return defer(() => {
      const entity = untracked(this.record);
      if (!entity) throw new Error('A form saves the record that it was filled from');
      if (this.invalid) throw new Error('A form with a wrong field saves nothing');
      this.updateModel(entity);
      const typed = this.getRawValue() as Values;
      // The values of a linked record's form may lack its id.
      for (const [name, member] of Object.entries(this.controls))
        if (member instanceof AbstractForm) typed[name] = member.recordId ?? member.entity;
      this.formSubmiting = true;
      return concat(this.rows.findRemoved(), entity.saveAll(query)).pipe(
        switchMap(() => this.rows.deleteRemoved(entity).pipe(endWith(entity))),
        tap(() => this.takeAnswer(entity, typed)),
        catchError((failure: unknown) => {
          this.takeBack(entity, typed, failure);
          return throwError(() => failure);
        }),
        finalize(() => (this.formSubmiting = false)),
      );
    });
  }

  /**
   * Returns the record to its last read or saved values. If the failed save may have taken effect, the next one sends
   * the changed fields in any case.
   */
  private takeBack(entity: AbstractModel, typed: Values, failure: unknown): void {
    const state = entity[RECORD_STATE];
    const names = state.changedNames();
    entity.discardChanges();
    // The values of a row may have been written earlier, along with its list: the next save has to write them again.
    for (const name of names) this.known.set(name, copyContent((entity as unknown as Values)[name]));
    if (whyFailed(failure).leavesDoubt) state.doubt(names);
    // With nothing left to save, the record itself was stored, and only a row was not.
    if (!names.length) this.takeAnswer(entity, typed);
  }

  /** Shows what the server has made of the values, except where something else was typed meanwhile. */
  private takeAnswer(entity: AbstractModel, typed: Values): void {
    if (entity !== untracked(this.record)) return;
    let isChanged = false;
    for (const field of this.formFields) {
      const name = field.name!;
      const [member, answered] = [this.controls[name], copyContent((entity as unknown as Values)[name])];
      const isLink = Boolean(linkOf(entity, name));
      // The form doesn't show a link that was changed elsewhere. With it as known, the next save would undo the change.
      if (!isLink || sameContent(idsOf(answered), idsOf(typed[name]))) this.known.set(name, answered);
      if (!member || isLink || isHalfTyped(member, field)) continue;
      if (!isUnchanged(member, typed[name]) || isUnchanged(member, answered, field)) continue;
      this.fillMember(field, answered ?? null, false);
      isChanged = true;
    }
    if (isChanged) this.filled.update((count) => count + 1);
  }

  /** Whether a list is loaded, so that it may be changed; always true for a new record. */
  isListRead(formKey: string): boolean {
    const { entity } = this;
    return !entity || isListRead(entity, formKey);
  }

  /**
   * Reads a list that the record came without, and puts it into the record and the form. Rows that were added
   * meanwhile stay, as does everything typed elsewhere. Emits once, without a request if the list is loaded.
   */
  readList(formKey: string): Observable<void> {
    return defer(() => {
      const entity = untracked(this.record);
      if (!entity || isListRead(entity, formKey)) return of(undefined);
      const link = linkOf(entity, formKey);
      if (!link) throw new Error(`"${formKey}" is no list of ${entity.ownClass.type}`);
      const { relationship } = link;
      const query = { include: relationship, fields: relationship };
      return this.datastore.findRecord(entity.modelClass, entity.id, query).pipe(
        map((found) => {
          entity.takeOver(found, [formKey as keyof AbstractModel & string]);
          if (!isListRead(entity, formKey)) throw new Error(`The server does not tell the list "${formKey}"`);
          if (entity === untracked(this.record)) this.joinList(formKey, entity);
        }),
      );
    });
  }

  private joinList(formKey: string, entity: AbstractModel): void {
    const field = this.getFormFieldByName(formKey);
    const records = (entity as unknown as Values)[formKey] as AbstractModel[];
    const list = this.rows.listOf(formKey);
    if (field && list) this.rows.join(list, field, records);
    else if (field) this.fillMember(field, records, false);
  }

  getFormFieldByName(name: string): FieldOptions | undefined {
    return this.formFields.find((field) => field.name === name);
  }

  clearFormArray(list: FormArray): void {
    list.clear();
  }

  /**
   * Appends a record, or a text where the field has no model, to a list member. Gives the new row; one made of a
   * record keeps it as its `entity` and writes into it.
   */
  pushToFormArrayAttribute(formKey: string, entity: AbstractModel | string): AbstractControl | undefined {
    return this.rows.add(formKey, entity);
  }

  /** Removes a row. The record that a table's row stood for is deleted once the form is saved. */
  formArrayRemoveAt(formKey: string, position: number): void {
    this.rows.removeAt(formKey, position);
  }

  /** Removes the record's row, if it has one. The record is deleted once the form is saved. */
  removeRecord(formKey: string, record: AbstractModel): void {
    this.rows.remove(formKey, record);
  }

  doesEntityHasRelationship(formKey: string, entity: AbstractModel): boolean {
    return this.rows.placeOf(formKey, entity) >= 0;
  }

  /** Follows a relationship checkbox: ticked, the record joins the list; unticked, it leaves. */
  checkboxRelationListener(event: Event, formKey: string, entity: AbstractModel): void {
    const place = this.rows.placeOf(formKey, entity);
    const { checked } = event.target as HTMLInputElement;
    if (checked && place < 0) this.rows.add(formKey, entity);
    if (!checked && place >= 0) this.rows.removeAt(formKey, place);
  }

  override toString(): string {
    return `#${(this.value as Values).pk ?? ''}`;
  }

  // This app doesn't use the members below.

  formSubmittedSuccess = false;

  /** The candidates that are not in the list yet. */
  getAttributeHasManyDifference<T extends AbstractModel>(formKey: string, fullArray: T[]): T[] {
    return fullArray.filter((candidate) => !this.doesEntityHasRelationship(formKey, candidate));
  }
}

const linkOf = ({ belongsTo, hasMany }: AbstractModel, name: string): LinkDeclaration | undefined =>
  [...belongsTo, ...hasMany].find(({ propertyName }) => propertyName === name);
