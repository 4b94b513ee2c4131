/*
 * Maps one action of a form to the `cms/form-action` endpoint, together with its list columns and
 * its inputs in the back office. It only stores which action to take and the extra data for it;
 * nothing here carries the action out.
 */
import { AbstractModel, Attribute, BelongsTo, listOf, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ActionChoices } from './form-choices';
import type { FormModel } from './Form.model';
import { jsonField } from './json-field';

const action = inputs();

/** Something that the server does whenever a customer has sent a form, such as sending an e-mail. */
export class FormActionModel extends AbstractModel {
  static override readonly type: string = 'FormAction';
  static override readonly endpoint: string = 'cms/form-action';
  static override readonly smartTableOptions = listOf({ label: 'Name', action_type: 'Action Type' });

  @Attribute() override id!: string;

  @action.text('Label', { required: true }) @Attribute() label!: string;
  @action.text('Code', { required: true, validators: [QOVValidators.slug] }) @Attribute() slug!: string;
  @action.position('Ordenação do Campo') @Attribute() position?: number;
  @action.input('ngSelect', 'Action Type', { options: ActionChoices }) @Attribute() action_type?: string;
  @jsonField('Extra Data') @Attribute() data?: Record<string, unknown> | null;

  /**
   * `FormModel` is imported only as a type, because its file already imports this class as a
   * value.
   */
  @BelongsTo() form?: FormModel | null;

  /**
   * The `&&` keeps "(undefined)" out of the text when no type is chosen.
   */
  override toString(): string {
    return this.textFrom(this.label, this.action_type && `(${this.action_type})`);
  }
}
