import { optionsOf } from '@qov/core/decorator';

/** Values of `field_type`: the inputs that a field may have. */
export const FieldOptions = optionsOf({
  text: 'Texto',
  textArea: 'Area de Texto',
  button: 'Botão',
  select: 'Seletor de Opções',
  ngSelect: 'NG Seletor de Opções com Busca',
  codeEditor: 'Editor de Código',
  switch: 'Switch On/Off',
  checkbox: 'Checkbox',
  datepicker: 'Escolher Data(DatePicker)',
  label: 'Titulo (Texto)',
  fileUploader: 'Arquivo (Upload)',
  formBuilder: 'Form Builder',
  formArray: 'Form Array',
  formGroup: 'Form Group',
  jsonLogic: 'Json Logic',
});

/** Values of `input_type`: types of an HTML `<input>`, and "multiple" for a select that takes several choices. */
export const InputTypes = optionsOf({
  text: 'Text',
  button: 'Button',
  checkbox: 'Checkbox',
  color: 'Color',
  date: 'Date',
  'datetime-local': 'Datetime Local',
  email: 'Email',
  file: 'File',
  hidden: 'Hidden',
  image: 'Image',
  month: 'Month',
  password: 'Password',
  radio: 'Radio',
  range: 'Range',
  reset: 'Reset',
  search: 'Search',
  submit: 'Submit',
  tel: 'Tel',
  time: 'Time',
  url: 'Url',
  week: 'Week',
  multiple: 'Multiple',
});

export const LabelPostionOptions = optionsOf({ above: 'above', below: 'below' });

/** Values of `action_type`: what the server can do whenever a customer has sent a form. */
export const ActionChoices = optionsOf({ send_email: 'Enviar email' });
