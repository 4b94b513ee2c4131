import {
  AbstractModel,
  Attribute,
  BelongsTo,
  simOuNao,
  type AddressModel,
  type SmartTableOptions,
} from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';

/** One store of the chain. Its place on the map is that of its address. */
export class WarehouseModel extends AbstractModel {
  static override readonly type = 'Warehouse';
  static override readonly endpoint = 'store/warehouse';
  static override readonly include = 'address';
  static override readonly smartTableOptions: SmartTableOptions = {
    columns: {
      name: { title: 'Name', type: 'text' },
      is_active: {
        title: 'Ativo',
        type: 'text',
        valuePrepareFunction: simOuNao,
      },
      cnpj: { title: 'Cnpj', type: 'text' },
      complete_address: { title: 'Complete address', type: 'text' },
      phone_one: { title: 'Phone one', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({ type: 'switch', label: 'Is active', wrapper_class: 'col-3', value: false })
  @Attribute()
  is_active?: boolean;

  @ExtraOptions({ type: 'text', label: 'Name', wrapper_class: 'col-6', required: true })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Postal code',
    wrapper_class: 'col-6',
    required: true,
  })
  @Attribute()
  postal_code?: string;

  @ExtraOptions({
    type: 'text',
    label: 'City Name',
    wrapper_class: 'col-6',
    required: true,
  })
  @Attribute()
  city?: string;

  @ExtraOptions({ type: 'text', label: 'Cnpj', wrapper_class: 'col-6', required: true })
  @Attribute()
  cnpj?: string;

  @ExtraOptions({
    type: 'text',
    label: 'Complete address',
    wrapper_class: 'col-6',
    required: true,
  })
  @Attribute()
  complete_address?: string;

  @ExtraOptions({ type: 'text', label: 'Description', wrapper_class: 'col-6' })
  @Attribute()
  description?: string | null;

  @ExtraOptions({
    type: 'text',
    label: 'Phone one',
    wrapper_class: 'col-6',
    required: true,
  })
  @Attribute()
  phone_one?: string;

  @ExtraOptions({ type: 'text', label: 'Phone two', wrapper_class: 'col-6' })
  @Attribute()
  phone_two?: string | null;

  @ExtraOptions({
    type: 'ngSelect',
    formType: 'group',
    label: 'Endereço',
    wrapper_class: 'col-12',
    model: 'Address',
  })
  @BelongsTo()
  address?: AddressModel | null;

  /** Settings for the server; the app stores none of its own here. */
  @ExtraOptions({
    type: 'codeEditor',
    label: 'Extra Data',
    wrapper_class: 'col-12',
    element_class: 'small',
    options: { language: 'json' },
  })
  @Attribute()
  extra_data?: Record<string, unknown> | null;
}
