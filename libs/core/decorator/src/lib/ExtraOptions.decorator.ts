import type { ValidatorFn } from '@angular/forms';
import type { AmountOptions } from './amounts';

export type InputType =
  | 'button'
  | 'buttonAdmin'
  | 'text'
  | 'textArea'
  | 'select'
  | 'selectImage'
  | 'ngSelect'
  | 'codeEditor'
  | 'formBuilder'
  | 'formArray'
  | 'formGroup'
  | 'switch'
  | 'relationship_checkbox'
  | 'checkbox'
  | 'datepicker'
  | 'jsonLogic'
  | 'label'
  | 'files'
  | 'fileUploader'
  | 'colorPicker'
  | 'hidden';

/** A rule in JSON-logic notation. */
export type JsonLogicRule = Record<string, unknown>;

/** A class of records, whatever its constructor takes. */
type RecordClass = new (...needs: never[]) => object;

/** A pattern for `ngx-mask`, or the options of an amount. */
type Mask = string | Record<string, unknown>;

/** How a field of a model shows and behaves in forms. */
export interface FieldOptions {
  type: InputType;
  label?: string;
  wrapper_class?: string;
  displayGroup?: string;
  /** Whether the field must have a value. Record classes use this, since Angular's `Validators` would load at the start. */
  required?: boolean;
  validators?: ValidatorFn[];
  /** The related model: its class or its registry key. */
  model?: RecordClass | string;
  formType?: 'control' | 'group' | 'array';
  options?: unknown;
  options_include?: string;
  placeholder?: string;
  /** Start value of the control; false, 0 and the empty text start it at null. */
  value?: unknown;
  disabled?: boolean;
  inputType?: 'number' | 'text' | 'email' | 'password' | 'tel' | 'phone' | 'datetime-local' | (string & {});
  /** The input's `autocomplete` attribute. */
  autocomplete?: string;
  /** A function of the form's values where the record decides whether a number is a weight or a count. */
  mask?: Mask | ((values: never) => Mask);
  name?: string;
  element_class?: string;
  label_position?: string;
  conditional?: JsonLogicRule | null;
  conditionalValue?: JsonLogicRule;
  display?: boolean;
  nullable?: boolean;
  /** Turns the input's value into the record's. */
  write?: (value: unknown) => unknown;
  sort?: number;
  backendResourceName?: string;
  scaffold_url?: string;
  json_logic_options_url?: string;
  /** The variables of a rule that hold numbers, each with the mask of the values that it is compared with. */
  json_logic_amounts?: Readonly<Record<string, AmountOptions>>;
  smart_table_mode?: 'external' | 'inline';
  copyOptions?: { name: string; field: string };
  default?: unknown;
  addTags?: boolean;
  multiple?: boolean;
  switch_first_label?: string;
  switch_first_value?: unknown;
  switch_second_label?: string;
  switch_second_value?: unknown;
  switch_vertical?: boolean;
  validator_messages?: Record<string, string>;
  fields?: unknown[];
}

export type FieldOptionsTable = ReadonlyMap<string, FieldOptions>;

const tables = new WeakMap<object, FieldOptionsTable>();
const NO_OPTIONS: FieldOptionsTable = new Map();

/** The class's field options in declaration order, those of its base class first. */
export function fieldOptionsOf(model: object): FieldOptionsTable {
  for (let owner: object | null = model; owner; owner = Object.getPrototypeOf(owner)) {
    const table = tables.get(owner);
    if (table) return table;
  }
  return NO_OPTIONS;
}

/** Gives a field of a model its form options. A field declared again keeps its place. */
export function ExtraOptions(options: FieldOptions) {
  return (prototype: object, field: string): void => {
    const model = prototype.constructor;
    tables.set(model, new Map(fieldOptionsOf(model)).set(field, options));
  };
}
