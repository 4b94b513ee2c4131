import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const option = inputs();

/** One choice of an option list. Its text is saved in the notes of the cart's line. */
export class OptionModel extends AbstractModel {
  static override readonly type = 'Option';
  static override readonly endpoint = 'store/option';
  static override readonly smartTableOptions = listOf({ id: 'Id', value: 'Valor' });

  @Attribute() override id!: string;

  @option.text('Valor', { wrapper_class: 'col-12', required: true }) @Attribute() value!: string;

  override toString(): string {
    return this.textFrom(`(${this.pk})`, this.value);
  }
}
