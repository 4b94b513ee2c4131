import { AbstractModel, Attribute, date, HasMany, type SmartTableOptions } from '@qov/core/data';
import { COUNT_MASK, ExtraOptions, MEASURE_MASK, MONEY_MASK, type FieldOptions } from '@qov/core/decorator';
import type { DisableReasons, ShippingMethodType } from '../interfaces/Checkout.interface';
import type { BookingRulesModel } from './BookingRules.model';
import type { StorePostalCodeRangeModel } from './StorePostalCodeRangeModel';
import type { WarehouseModel } from './Warehouse.model';

enum DiplayGroups {
  shipping_method = 'Metodo de envio',
  store_postal_codes = 'CEPs',
  shipping_constraints = 'Limitações',
  warehouse = 'Warehouse',
  booking_rules = 'Horários',
}

const limit: FieldOptions = {
  type: 'text',
  placeholder: '',
  wrapper_class: 'col-6',
  displayGroup: DiplayGroups.shipping_constraints,
};

/** A way of getting an order to the customer, and the base of the kinds that the server knows. */
export class ShippingMethodModel extends AbstractModel {
  static override readonly type: string = 'ShippingMethod';
  static override readonly endpoint: string = 'store/shipping-method';
  static override readonly include: string | null = 'store_postal_codes,warehouse,booking_rules';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      name: { title: 'Nome', type: 'text' },
      minimum_order_price: { title: 'Valor minimo do pedido', type: 'text' },
      minimum_order_weight: { title: 'Peso minimo do pedido', type: 'text' },
    },
  };

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'switch',
    label: 'Ativo',
    value: false,
    wrapper_class: 'col-3',
    displayGroup: DiplayGroups.shipping_method,
  })
  @Attribute()
  enabled!: boolean;

  @ExtraOptions({
    type: 'text',
    label: 'Nome',
    placeholder: '',
    required: true,
    wrapper_class: 'col-9',
    displayGroup: DiplayGroups.shipping_method,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Slug',
    placeholder: '',
    required: true,
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.shipping_method,
  })
  @Attribute()
  slug!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Descrição',
    placeholder: '',
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.shipping_method,
  })
  @Attribute()
  description?: string | null;

  @ExtraOptions({
    type: 'select',
    label: 'Antecedência máxima',
    options: Array.from({ length: 12 }, (_, day) => ({ id: day + 1, name: String(day + 1) })),
    wrapper_class: 'col-6',
    displayGroup: DiplayGroups.shipping_method,
  })
  @Attribute()
  days_ahead?: number | null;

  @ExtraOptions({
    type: 'select',
    label: 'Tipo',
    options: [
      { id: 'pickup', name: 'Retirada' },
      { id: 'delivery', name: 'Entrega' },
    ],
    required: true,
    wrapper_class: 'col-6',
    displayGroup: DiplayGroups.shipping_method,
  })
  @Attribute()
  method_type!: ShippingMethodType;

  @ExtraOptions({ ...limit, label: 'Valor minimo do pedido', mask: MONEY_MASK, required: true })
  @Attribute()
  minimum_order_price?: number | string | null;

  @ExtraOptions({ ...limit, label: 'Valor máximo do pedido', mask: MONEY_MASK })
  @Attribute()
  maximum_order_price?: number | string | null;

  @ExtraOptions({ ...limit, label: 'Mínimo de items no carrinho', mask: COUNT_MASK, required: true })
  @Attribute()
  minimum_items_quantity?: number | string | null;

  @ExtraOptions({ ...limit, label: 'Máximo de items no carrinho', mask: COUNT_MASK })
  @Attribute()
  maximum_items_quantity?: number | string | null;

  @ExtraOptions({ ...limit, label: 'Peso minimo do pedido', mask: MEASURE_MASK, required: true })
  @Attribute()
  minimum_order_weight?: number | string | null;

  @ExtraOptions({ ...limit, label: 'Peso máximo do pedido', mask: MEASURE_MASK })
  @Attribute()
  maximum_order_weight?: number | string | null;

  @ExtraOptions({
    type: 'formArray',
    formType: 'array',
    label: 'Horários',
    model: 'BookingRules',
    scaffold_url: 'store/shipping/booking-rules',
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.booking_rules,
  })
  @HasMany()
  booking_rules?: BookingRulesModel[];

  @ExtraOptions({
    type: 'formArray',
    formType: 'array',
    label: 'CEPs',
    model: 'StorePostalCodeRange',
    scaffold_url: 'store/shipping/store-postal-code-range',
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.store_postal_codes,
  })
  @HasMany()
  store_postal_codes?: StorePostalCodeRangeModel[];

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    label: 'Warehouse',
    model: 'Warehouse',
    displayGroup: DiplayGroups.warehouse,
  })
  @HasMany()
  warehouse?: WarehouseModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() disable_reasons?: DisableReasons | null;
}
