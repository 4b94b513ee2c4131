import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const entity = inputs();

/** A value that the purchase calculator shows by name, with an icon. */
export class EntidadeModel extends AbstractModel {
  static override readonly type = 'Entidade';
  static override readonly endpoint = 'purchase_calculator/entidade';
  static override readonly smartTableOptions = listOf({ name: 'Name', value: 'Value' });

  @Attribute() override id!: string;
  @entity.text('HTML extra') @Attribute() extra_html?: string | null;
  @entity.text('Name', { required: true }) @Attribute() name!: string;
  @entity.text('Value', { required: true }) @Attribute() value!: string;
  @entity.text('Icone') @Attribute() icon?: string | null;
}
