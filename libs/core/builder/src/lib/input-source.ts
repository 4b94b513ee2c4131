import { InjectionToken, type Type } from '@angular/core';
import type { InputType } from '@qov/core/decorator';
import type { BuilderFormFieldConfig } from './field-config';
import type { BuilderInput } from './inputs/builder-input';

export type InputSource = () => Type<BuilderInput> | Promise<Type<BuilderInput>>;
export type InputTable = Record<Exclude<InputType, 'hidden'>, InputSource>;

/**
 * The inputs that a form can show. `BuilderFormModule` provides them: importing them here would be circular,
 * because some inputs contain forms.
 */
export const INPUTS = new InjectionToken<InputTable>('The inputs of BuilderFormModule');

/** A field of the type "text" with one of these `inputType`s gets the input named here, not a text input. */
const OWN_INPUTS = new Map<string | undefined, InputType>([
  ['button', 'button'],
  ['color', 'colorPicker'],
  ['file', 'fileUploader'],
  ['image', 'fileUploader'],
  ['submit', 'button'],
]);

/** The type of the input that a field gets. */
export const inputTypeOf = ({ type, inputType }: BuilderFormFieldConfig): InputType =>
  (type === 'text' && OWN_INPUTS.get(inputType)) || type;

/** Finds the source of a type's input. An unknown type is an error in the form's definition. */
export function inputOfType(inputs: InputTable, type: string): InputSource {
  if (Object.hasOwn(inputs, type)) return inputs[type as keyof InputTable];
  throw new Error(
    `Trying to use an unsupported type (${type}).\n        Supported types: ${Object.keys(inputs).join(', ')}`,
  );
}
