import { AbstractForm, AbstractModel, Attribute, HasMany, listOf, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { FormActionModel } from './FormAction.model';
import { FormFieldModel } from './FormField.model';

const form = inputs();
const behaviour = inputs({ wrapper_class: 'col-4', value: true });

/** The attributes with the messages that stand below a field when something is wrong with its value. */
const FIELD_MESSAGES = [
  'error_required',
  'error_email',
  'error_date',
  'error_match',
  'error_min_length',
  'error_max_length',
  'error_invalid',
  'error_honeypot',
] as const;

/** A form that staff have made for CMS pages. */
export class FormModel extends AbstractModel {
  static override readonly type: string = 'Form';
  static override readonly endpoint: string = 'cms/form';
  static override readonly include: string | null = 'fields,actions';
  static override readonly smartTableOptions = listOf({ id: 'ID', title: 'Title', slug: 'Form Code' });

  @Attribute() override id!: string;

  @form.text('Form Title', { wrapper_class: 'col-6', required: true }) @Attribute() title!: string;

  @form.text('Code', { wrapper_class: 'col-6', required: true, validators: [QOVValidators.slug] })
  @Attribute()
  slug!: string;

  @behaviour.flag('Show Title') @Attribute() show_title?: boolean;
  @behaviour.flag('Clear Form on Complete') @Attribute() clear_complete?: boolean;
  @behaviour.flag('Hide Form on Complete') @Attribute() hide_complete?: boolean;
  @form.rows('Fields', FormFieldModel) @HasMany(() => FormFieldModel) fields?: FormFieldModel[];
  @form.rows('Actions', FormActionModel) @HasMany(() => FormActionModel) actions?: FormActionModel[];

  @Message('Mensagem enviada com sucesso!') success_message?: string | null;
  @Message('Ocorreu um erro ao enviar sua mensagem, por favor tente novamente!') error_message?:
    string | null;
  @Message('{label} é obrigatório') error_required?: string | null;
  @Message('Endereço de Email inválido!') error_email?: string | null;
  @Message('Data inválida!') error_date?: string | null;
  @Message('Estes campos devem ser iguais!') error_match?: string | null;
  @Message('{label} deve ter no mínimo {min} letras') error_min_length?: string | null;
  @Message('{label} deve ter no máximo {max} letras') error_max_length?: string | null;
  @Message('Por favor, corrija os erros antes de enviar o formulário.') error_validation?: string | null;
  @Message('error_honeypot') error_honeypot?: string | null;
  @Message('{label} inválido') error_invalid?: string | null;

  /** The form to fill in: one control for each field. Fields with the same slug share the control of the first. */
  getFormGroup(): AbstractForm {
    const group = new AbstractForm(this.service);
    for (const field of this.fields ?? []) {
      field.generateConfig();
      group.registerControl(field.slug, field.formControl);
    }
    group.updateValueAndValidity();
    return group;
  }

  /** The error messages that staff have written. For all others the form builder has its defaults. */
  getValidatorMessages(): Record<string, string> {
    const written = FIELD_MESSAGES.flatMap((name) => (this[name] ? [[name, this[name]]] : []));
    return Object.fromEntries(written) as Record<string, string>;
  }

  override toString(): string {
    return this.textFrom(this.title, super.toString());
  }
}

/** An attribute for an error message that staff can write. In the back office, its label is the default message. */
function Message(usual: string) {
  return (prototype: object, name: string): void => {
    Attribute()(prototype, name);
    form.text(usual, { wrapper_class: 'col-6' })(prototype, name);
  };
}
