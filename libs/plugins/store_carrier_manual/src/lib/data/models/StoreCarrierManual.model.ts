import { Attribute, HasMany, sectionsOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ShippingMethodModel, ShippingSections, type StorePostalCodeRangeModel } from '@qov/plugins/store';

const MANUAL = 'Frete Manual';
const { money, rows } = inputs();

/** A shipping method that charges one fixed price, or else by its table of postal codes. */
export class StoreCarrierManualModel extends ShippingMethodModel {
  static override readonly type: string = 'StoreCarrierManual';
  static override readonly formSections = () =>
    sectionsOf(
      { name: ShippingSections.shipping_method, title: 'Metodos de Envio - Geral' },
      ShippingSections.shipping_constraints,
      ShippingSections.warehouse,
      MANUAL,
      { name: ShippingSections.booking_rules, title: '', card_wrapper: false },
      { name: ShippingSections.store_postal_codes, title: '', card_wrapper: false },
    );

  @rows('Tabela de CEPs', 'StorePostalCodeRange', {
    scaffold_url: 'store/shipping/store-postal-code-range',
    wrapper_class: 'col-12',
    displayGroup: ShippingSections.store_postal_codes,
  })
  @HasMany()
  override store_postal_codes?: StorePostalCodeRangeModel[];

  @money('Preço', {
    placeholder: 'Deixe em branco para usar a tabela',
    wrapper_class: 'col-6',
    displayGroup: MANUAL,
  })
  @Attribute()
  fixed_price?: number | string | null;
}
