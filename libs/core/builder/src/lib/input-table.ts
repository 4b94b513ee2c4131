/*
 * Maps each field type to a function that gives its component class, either at once or as a
 * promise that a dynamic import fulfils. The `InputTable` type demands an entry for every
 * `InputType` except 'hidden', so a type added to that union does not compile until it has a
 * source here. `inputTypeOf` settles which key a field uses, and `inputOfType` then looks it up
 * and throws if it is absent.
 */
import type { InputTable } from './input-source';
import { BuilderFormButtonAdminComponent } from './inputs/button-admin/button-admin.component';
import { BuilderFormButtonComponent } from './inputs/button/button.component';
import { BuilderFormCheckboxComponent } from './inputs/checkbox/checkbox.component';
import { BuilderFormColorPickerComponent } from './inputs/color-picker/color-picker.component';
import { BuilderFormDatepickerComponent } from './inputs/datepicker/datepicker.component';
import { BuilderFormBuilderComponent } from './inputs/form-builder/form-builder.component';
import { BuilderFormLabelComponent } from './inputs/label/label.component';
import { BuilderFormSelectComponent } from './inputs/select/select.component';
import { BuilderFormSwitcherComponent } from './inputs/switch/switch.component';
import { BuilderFormTextAreaComponent } from './inputs/text-area/text-area.component';
import { BuilderFormInputComponent } from './inputs/text/text.component';

/** The input of each type. Plain ones come with the form; the others are loaded by the first field that needs them. */
export const INPUT_TABLE: InputTable = {
  // Also serves fields of the type "text" whose `inputType` is "button" or "submit", because
  // `inputTypeOf` turns both into this key.
  button: () => BuilderFormButtonComponent,
  buttonAdmin: () => BuilderFormButtonAdminComponent,
  text: () => BuilderFormInputComponent,
  textArea: () => BuilderFormTextAreaComponent,
  select: () => BuilderFormSelectComponent,
  // The import runs when the function is called, not when the table is built. A static import of
  // the same file above would load it with the form after all.
  selectImage: () =>
    import('./inputs/select-image/select-image.component').then(
      (file) => file.BuilderFormSelectImageComponent,
    ),
  ngSelect: () =>
    import('./inputs/ng-select/ng-select.component').then((file) => file.BuilderFormNgSelectComponent),
  codeEditor: () =>
    import('./inputs/code-editor/code-editor.component').then((file) => file.BuilderFormCodeComponent),
  formBuilder: () => BuilderFormBuilderComponent,
  formArray: () =>
    import('./inputs/form-array/form-array.component').then((file) => file.BuilderFormArrayComponent),
  formGroup: () =>
    import('./inputs/form-group/form-group.component').then((file) => file.BuilderFormGroupComponent),
  switch: () => BuilderFormSwitcherComponent,
  // The key must match the field's type letter for letter, underscore included, as `inputOfType`
  // compares nothing else.
  relationship_checkbox: () =>
    import('./inputs/relationship-checkbox/relationship-checkbox.component').then(
      (file) => file.BuilderFormRelationshipCheckboxOptionsComponent,
    ),
  checkbox: () => BuilderFormCheckboxComponent,
  datepicker: () => BuilderFormDatepickerComponent,
  jsonLogic: () =>
    import('./inputs/json-logic/json-logic.component').then((file) => file.BuilderFormJsonLogicComponent),
  label: () => BuilderFormLabelComponent,
  files: () => import('./inputs/files/files.component').then((file) => file.BuilderFormFilesComponent),
  fileUploader: () =>
    import('./inputs/file-uploader/file-uploader.component').then(
      (file) => file.BuilderFormFileUploaderComponent,
    ),
  colorPicker: () => BuilderFormColorPickerComponent,
};
