/*
 * Describes a store and the form that edits it. Stock records point to a store, and `ProductModel`
 * compares their store's id with the wanted one to find the price and stock that apply. The
 * location is held twice: as text fields on the store itself, and as a related address that
 * `include` loads.
 */
import { AbstractModel, Attribute, BelongsTo, listOf, simOuNao, type AddressModel } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const warehouse = inputs({ wrapper_class: 'col-6' });

/** One store of the chain. Its place on the map is that of its address. */
export class WarehouseModel extends AbstractModel {
  static override readonly type = 'Warehouse';
  static override readonly endpoint = 'store/warehouse';
  static override readonly include = 'address';
  static override readonly smartTableOptions = listOf({
    name: 'Name',
    is_active: { title: 'Ativo', valuePrepareFunction: simOuNao },
    cnpj: 'Cnpj',
    complete_address: 'Complete address',
    phone_one: 'Phone one',
  });

  /**
   * Ids are strings, so a numeric id has to be converted before it is compared.
   * `ProductModel.getSingleInventory` does so with `String(key)`: store 3 is looked up as `'3'`.
   */
  @Attribute() override id!: string;

  @warehouse.flag('Is active', { wrapper_class: 'col-3', value: false }) @Attribute() is_active?: boolean;
  @warehouse.text('Name', { required: true }) @Attribute() name!: string;
  /**
   * Belongs to the store record, like `city` and `complete_address`. Setting it doesn't change the
   * related `address`, which has to be edited separately.
   */
  @warehouse.text('Postal code', { required: true }) @Attribute() postal_code?: string;
  @warehouse.text('City Name', { required: true }) @Attribute() city?: string;
  @warehouse.text('Cnpj', { required: true }) @Attribute() cnpj?: string;
  @warehouse.text('Complete address', { required: true }) @Attribute() complete_address?: string;
  @warehouse.text('Description') @Attribute() description?: string | null;
  @warehouse.text('Phone one', { required: true }) @Attribute() phone_one?: string;
  @warehouse.text('Phone two') @Attribute() phone_two?: string | null;

  @warehouse.relationship('Endereço', 'Address', { wrapper_class: 'col-12' })
  @BelongsTo()
  address?: AddressModel | null;

  /** Settings for the server; the app stores none of its own here. */
  @warehouse.code('Extra Data', {
    wrapper_class: 'col-12',
    element_class: 'small',
    options: { language: 'json' },
  })
  @Attribute()
  extra_data?: Record<string, unknown> | null;
}
