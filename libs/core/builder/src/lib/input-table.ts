import type { Type } from '@angular/core';
import type { InputType } from '@qov/core/decorator';
import type { BuilderInput } from './inputs/builder-input';
import { BuilderFormCheckboxComponent } from './inputs/checkbox/checkbox.component';
import { KeptValueComponent } from './inputs/kept-value.component';
import { BuilderFormSelectComponent } from './inputs/select/select.component';
import { BuilderFormInputComponent } from './inputs/text/text.component';

type InputSource = () => Type<BuilderInput> | Promise<Type<BuilderInput>>;

/** The input of each type. Plain ones come with the form; the others are loaded by the first field that needs them. */
export const INPUT_TABLE: Record<Exclude<InputType, 'hidden'>, InputSource> = {
  button: () => KeptValueComponent,
  buttonAdmin: () => KeptValueComponent,
  text: () => BuilderFormInputComponent,
  textArea: () => KeptValueComponent,
  select: () => BuilderFormSelectComponent,
  selectImage: () => KeptValueComponent,
  ngSelect: () =>
    import('./inputs/ng-select/ng-select.component').then((file) => file.BuilderFormNgSelectComponent),
  codeEditor: () => KeptValueComponent,
  formBuilder: () => KeptValueComponent,
  formArray: () => KeptValueComponent,
  formGroup: () => KeptValueComponent,
  switch: () => KeptValueComponent,
  relationship_checkbox: () =>
    import('./inputs/relationship-checkbox/relationship-checkbox.component').then(
      (file) => file.BuilderFormRelationshipCheckboxOptionsComponent,
    ),
  checkbox: () => BuilderFormCheckboxComponent,
  datepicker: () => KeptValueComponent,
  jsonLogic: () => KeptValueComponent,
  label: () => KeptValueComponent,
  files: () => KeptValueComponent,
  fileUploader: () => KeptValueComponent,
  colorPicker: () => KeptValueComponent,
};

/** Where the input of a type comes from. A type that no table row names is a fault of the form. */
export function inputOfType(type: string): InputSource {
  if (Object.hasOwn(INPUT_TABLE, type)) return INPUT_TABLE[type as keyof typeof INPUT_TABLE];
  throw new Error(
    `Trying to use an unsupported type (${type}).\n        Supported types: ${Object.keys(INPUT_TABLE).join(', ')}`,
  );
}
