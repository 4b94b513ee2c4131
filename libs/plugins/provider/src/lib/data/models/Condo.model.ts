import { AbstractModel, Attribute, BelongsTo, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ProductModel } from '@qov/plugins/store';
import type { CityModel } from './City.model';

const condo = inputs();

const cityCell = (city: unknown) => (city ? `${(city as CityModel).name} (${(city as CityModel).id})` : '');

/** A condominium, with what the internet provider offers there. */
export class CondoModel extends AbstractModel {
  static override readonly type = 'Condo';
  static override readonly endpoint = 'provider/condo';
  static override readonly include = 'city,products';
  static override readonly smartTableOptions = listOf({
    name: 'Name',
    city: { title: 'City', valuePrepareFunction: cityCell },
  });

  @Attribute() override id!: string;
  @condo.text('Name', { wrapper_class: 'col-6', required: true }) @Attribute() name!: string;

  @condo.input('select', 'City', {
    formType: 'group',
    model: 'City',
    wrapper_class: 'col-6',
    required: true,
  })
  @BelongsTo()
  city?: CityModel | null;

  @condo.ticks('Products', 'Product') @HasMany() products?: ProductModel[];
}
