import { AbstractModel, Attribute, BelongsTo, date, HasMany, listOf, sectionsOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { ERPIntegrationModel } from '@qov/plugins/integrator';
import type { ProductModel } from '@qov/plugins/store';
import type { DueDateModel } from './DueDate.model';
import type { PostalCodeRangeModel } from './PostalCodeRange.model';
import type { StreetModel } from './Street.model';

const place = inputs({ displayGroup: 'City' });

/** A city that the internet provider serves, or a neighbourhood of one. */
export class CityModel extends AbstractModel {
  static override readonly type = 'City';
  static override readonly endpoint = 'provider/city';
  static override readonly include = 'postal_codes,streets,products,due_dates';
  static override readonly smartTableOptions = listOf({
    id: '#',
    name: 'Nome',
    neighborhood_name: 'Bairro',
    lat: 'Latitude',
    long: 'Longitude',
  });
  static override readonly formSections = () =>
    sectionsOf(
      { name: 'City', title: 'Cidade' },
      { name: 'Due Dates', title: '', card_wrapper: true },
      { name: 'Products', title: '', card_wrapper: true },
      { name: 'Postal Codes', title: '', card_wrapper: false },
      { name: 'Streets', title: '', card_wrapper: false },
    );

  @Attribute() override id!: string;
  @place.text('Nome', { wrapper_class: 'col-6', required: true }) @Attribute() name!: string;

  @place.text('Name Resumido', { wrapper_class: 'col-6', required: true })
  @Attribute()
  short_name!: string;

  @place.text('Código', { wrapper_class: 'col-4' }) @Attribute() code?: string | null;
  @place.number('Latitude', { wrapper_class: 'col-4' }) @Attribute() lat?: number | null;
  @place.number('Longitude', { wrapper_class: 'col-4' }) @Attribute() long?: number | null;

  @place.text('URL de Redirecionamento', { wrapper_class: 'col-12' })
  @Attribute()
  redirect_url?: string | null;

  @place.flag('Bairro?', { wrapper_class: 'col-6' }) @Attribute() is_neighborhood?: boolean;

  @place.text('Nome do Bairro', {
    wrapper_class: 'col-6',
    conditional: { '==': [{ var: 'is_neighborhood' }, true] },
  })
  @Attribute()
  neighborhood_name?: string | null;

  @place.relationship('Integração', 'Integration', {
    wrapper_class: 'col-12',
    backendResourceName: 'Integration',
  })
  @BelongsTo()
  integration?: ERPIntegrationModel | null;

  @Attribute() due_date?: string | null;

  @place.rows('Zonas de CEP', 'PostalCodeRange', { wrapper_class: 'col-12', displayGroup: 'Postal Codes' })
  @HasMany()
  postal_codes?: PostalCodeRangeModel[];

  @place.rows('Ruas', 'Street', { displayGroup: 'Streets', smart_table_mode: 'external' })
  @HasMany()
  streets?: StreetModel[];

  @Attribute() neighborhood?: string | null;
  @Attribute() street?: string | null;
  @Attribute() state?: string | null;
  @Attribute() postal_code?: string | null;

  @place.ticks('Produtos', 'Product', { displayGroup: 'Products', options: { product_class: 'simple' } })
  @HasMany()
  products?: ProductModel[];

  @place.ticks('Vencimentos', 'DueDate', { displayGroup: 'Due Dates' }) @HasMany() due_dates?: DueDateModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
