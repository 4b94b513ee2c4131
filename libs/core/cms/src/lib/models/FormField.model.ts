import { FormControl, Validators, type ValidatorFn } from '@angular/forms';
import { AbstractModel, Attribute, BelongsTo, listOf, QOVValidators } from '@qov/core/data';
import { inputs, type FieldOptions as FieldConfig } from '@qov/core/decorator';
import { FieldOptions, InputTypes, LabelPostionOptions } from './form-choices';
import type { FormModel } from './Form.model';
import { jsonField } from './json-field';

const setting = inputs({ wrapper_class: 'col-4' });

/** Options of a field that have no attribute of their own. */
type ExtraData = Pick<FieldConfig, 'addTags' | 'conditional' | 'display' | 'mask' | 'model' | 'options'> & {
  conditional_value?: FieldConfig['conditionalValue'];
};

/** The `autocomplete` values for usual slugs of fields, so that phones can fill in the customer's data. */
const AUTOFILL: Record<string, string> = {
  name: 'name',
  nome: 'name',
  email: 'email',
  phone: 'tel',
  telefone: 'tel',
  celular: 'tel',
  cep: 'postal-code',
};

/**
 * Types of fields that take no value. If staff mark one as required, that is ignored: the form could never be
 * sent.
 */
const TAKES_NOTHING = ['button', 'formArray', 'formBuilder', 'formGroup', 'label', 'reset', 'submit'];

/** An unticked checkbox holds false, which `Validators.required` accepts. */
const ticked: ValidatorFn = (control) =>
  control.value === false ? { required: true } : Validators.required(control);

/** One field of a `FormModel`. */
export class FormFieldModel extends AbstractModel {
  static override readonly type: string = 'FormField';
  static override readonly endpoint: string = 'cms/form-field';
  static override readonly smartTableOptions = listOf({
    label: 'Name',
    slug: 'Code',
    field_type: 'Type',
    position: { title: 'Postion', sort: true, sortDirection: 'asc' },
  });

  @Attribute() override id!: string;

  @setting.text('Label', { required: true }) @Attribute() label!: string;

  /** The key of the field's value in the `data` of a sent form. */
  @setting.text('Slug', { required: true, validators: [QOVValidators.slug] }) @Attribute() slug!: string;
  @setting.text('Placeholder') @Attribute() placeholder?: string;

  @setting.input('ngSelect', 'Type', {
    wrapper_class: 'col-6',
    options: FieldOptions,
    value: 'text',
    required: true,
  })
  @Attribute()
  field_type!: FieldConfig['type'];

  @setting.input('ngSelect', 'Input Types', {
    wrapper_class: 'col-6',
    options: InputTypes,
    value: 'text',
    required: true,
  })
  @Attribute()
  input_type?: string;

  @setting.flag('Is required?', { value: false }) @Attribute() required?: boolean;

  @setting.input('ngSelect', 'Label Position', {
    options: LabelPostionOptions,
    value: 'above',
    required: true,
  })
  @Attribute()
  label_position?: string;

  @setting.position('Position', { value: '0', required: true }) @Attribute() position!: number;

  @setting.text('Wrapper Class', { wrapper_class: 'col-6' }) @Attribute() wrapper_class?: string;
  @setting.text('Element Class', { wrapper_class: 'col-6' }) @Attribute() element_class?: string;
  @setting.text('Default Value', { wrapper_class: 'col-12' }) @Attribute() default_value?: string | null;
  @jsonField('Extra Data') @Attribute() data?: ExtraData | null;

  @BelongsTo() form?: FormModel | null;

  /** How the form shows the field; made anew with every form group. */
  config?: FieldConfig;

  get validators(): ValidatorFn[] {
    const checks: ValidatorFn[] = [];
    const kind = this.field_type === 'text' ? this.input_type : this.field_type;
    if (this.required && !TAKES_NOTHING.includes(kind!))
      checks.push(this.field_type === 'checkbox' ? ticked : Validators.required);
    if (this.input_type === 'email') checks.push(Validators.email);
    return checks;
  }

  /** The field's first value. Staff write it as text, but a switch needs a boolean. */
  get startValue(): unknown {
    const text = this.default_value;
    // Browsers show a slider without a value in the middle of its scale.
    if (this.input_type === 'range') return text || '50';
    if (this.field_type !== 'switch') return text;
    if (text === 'true' || text === 'false') return text === 'true';
    // A required switch starts as false, which counts as a value: a customer who wants "no" need not touch it.
    return this.required ? false : text;
  }

  /** Whether a reset of the form gives the field its `startValue` again. All other fields become empty. */
  get isNeverEmpty(): boolean {
    return ['hidden', 'range'].includes(this.input_type!) || ['select', 'switch'].includes(this.field_type);
  }

  get formControl(): FormControl<unknown> {
    return new FormControl(this.startValue, this.validators);
  }

  generateConfig(): void {
    const data = this.data ?? {};
    this.config = {
      type: this.field_type,
      label: this.label,
      name: this.slug,
      model: data.model,
      options: data.options ?? [],
      addTags: data.addTags,
      placeholder: this.placeholder,
      default: this.default_value,
      conditionalValue: data.conditional_value,
      wrapper_class: this.wrapper_class,
      element_class: this.element_class,
      label_position: this.label_position,
      inputType: this.input_type,
      multiple: this.input_type === 'multiple' || undefined,
      autocomplete: Object.hasOwn(AUTOFILL, this.slug) ? AUTOFILL[this.slug] : undefined,
      conditional: data.conditional,
      display: data.display || true,
      mask: data.mask,
      validator_messages: this.form?.getValidatorMessages(),
    };
  }

  override toString(): string {
    return this.label ? `${this.label}(${this.slug})` : super.toString();
  }
}
