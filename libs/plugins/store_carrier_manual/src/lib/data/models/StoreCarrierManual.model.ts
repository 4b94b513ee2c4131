/*
 * Describes the form and the data of a shipping method with manually kept prices. The section
 * texts link the two: a field names its section by the same text that the list of sections uses.
 * It builds on the general shipping method, whose fields appear in the same form.
 */
import { Attribute, HasMany, sectionsOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { ShippingMethodModel, type StorePostalCodeRangeModel } from '@qov/plugins/store';

/** The sections of the form. Inherited fields name their section by the same texts. */
enum DiplayGroups {
  store_carrier_manual = 'Frete Manual',
  /**
   * A changed text here no longer matches the inherited fields that name it.
   */
  shipping_method = 'Metodo de envio',
  store_postal_codes = 'CEPs',
  warehouse = 'Warehouse',
  shipping_constraints = 'Limitações',
  booking_rules = 'Horários',
}

/**
 * No shared defaults: the fields below lie in different sections, so each names its own.
 */
const { money, rows } = inputs();

/** A shipping method that charges one fixed price, or else by its table of postal codes. */
export class StoreCarrierManualModel extends ShippingMethodModel {
  static override readonly type: string = 'StoreCarrierManual';
  static override readonly formSections = () =>
    sectionsOf(
      { name: DiplayGroups.shipping_method, title: 'Metodos de Envio - Geral' },
      DiplayGroups.shipping_constraints,
      DiplayGroups.warehouse,
      { name: DiplayGroups.store_carrier_manual, title: 'Frete Manual' },
      { name: DiplayGroups.booking_rules, title: '', card_wrapper: false },
      { name: DiplayGroups.store_postal_codes, title: '', card_wrapper: false },
    );

  @rows('Tabela de CEPs', 'StorePostalCodeRange', {
    scaffold_url: 'store/shipping/store-postal-code-range',
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.store_postal_codes,
  })
  @HasMany()
  override store_postal_codes?: StorePostalCodeRangeModel[];

  /**
   * Left blank, the price comes from the table of postal codes.
   */
  @money('Preço', {
    placeholder: 'Deixe em branco para usar a tabela',
    wrapper_class: 'col-6',
    displayGroup: DiplayGroups.store_carrier_manual,
  })
  @Attribute()
  fixed_price?: number | string | null;
}
