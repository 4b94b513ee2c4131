/*
 * Defines a shipping method together with the form that edits it. The form is put together from
 * input builders that share settings, and `displayGroup` sorts the fields into the sections named
 * in the enum. Limits on price, item count and weight are fields of the method itself, while
 * opening times, postal code ranges and stores are related records that `include` loads with it.
 * Subclasses can replace the static settings and keep the fields.
 */
import { AbstractModel, Attribute, date, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { DisableReasons, ShippingMethodType } from '../interfaces/Checkout.interface';
import type { BookingRulesModel } from './BookingRules.model';
import type { StorePostalCodeRangeModel } from './StorePostalCodeRangeModel';
import type { WarehouseModel } from './Warehouse.model';

/**
 * The values are the texts of the form's sections, so fields given the same member belong
 * together.
 */
enum DiplayGroups {
  shipping_method = 'Metodo de envio',
  store_postal_codes = 'CEPs',
  shipping_constraints = 'Limitações',
  warehouse = 'Warehouse',
  booking_rules = 'Horários',
}

const method = inputs({ displayGroup: DiplayGroups.shipping_method });
const limit = inputs({
  displayGroup: DiplayGroups.shipping_constraints,
  wrapper_class: 'col-6',
  placeholder: '',
});
/**
 * Taken out of their object, these two are called without it, so they must not depend on `this`.
 * They carry no shared settings, which is why each use below passes its own `displayGroup`.
 */
const { rows, ticks } = inputs();

/** A way of getting an order to the customer, and the base of the kinds that the server knows. */
export class ShippingMethodModel extends AbstractModel {
  /**
   * The annotation matters: without it the type would be the literal `ShippingMethod`, and a
   * subclass could not override it with another name.
   */
  static override readonly type: string = 'ShippingMethod';
  static override readonly endpoint: string = 'store/shipping-method';
  static override readonly include: string | null = 'store_postal_codes,warehouse,booking_rules';
  static override readonly smartTableOptions = listOf({
    name: 'Nome',
    minimum_order_price: 'Valor minimo do pedido',
    minimum_order_weight: 'Peso minimo do pedido',
  });

  @Attribute() override id!: string;

  @method.flag('Ativo', { value: false, wrapper_class: 'col-3' }) @Attribute() enabled!: boolean;

  @method.text('Nome', { placeholder: '', required: true, wrapper_class: 'col-9' })
  @Attribute()
  name!: string;

  @method.text('Slug', { placeholder: '', required: true, wrapper_class: 'col-12' })
  @Attribute()
  slug!: string;

  @method.text('Descrição', { placeholder: '', wrapper_class: 'col-12' })
  @Attribute()
  description?: string | null;

  /**
   * The indexes 0 to 11 become the days 1 to 12. The ids stay numbers to match `days_ahead`, and
   * the names are their text.
   */
  @method.input('select', 'Antecedência máxima', {
    options: Array.from({ length: 12 }, (_, day) => ({ id: day + 1, name: String(day + 1) })),
    wrapper_class: 'col-6',
  })
  @Attribute()
  days_ahead?: number | null;

  @method.choice(
    'Tipo',
    { pickup: 'Retirada', delivery: 'Entrega' },
    { required: true, wrapper_class: 'col-6' },
  )
  @Attribute()
  method_type!: ShippingMethodType;

  /**
   * The limits may arrive as text, so convert them before comparing: as strings, `'90'` is greater
   * than `'100'`.
   */
  @limit.money('Valor minimo do pedido', { required: true })
  @Attribute()
  minimum_order_price?: number | string | null;

  @limit.money('Valor máximo do pedido') @Attribute() maximum_order_price?: number | string | null;

  @limit.count('Mínimo de items no carrinho', { required: true })
  @Attribute()
  minimum_items_quantity?: number | string | null;

  @limit.count('Máximo de items no carrinho') @Attribute() maximum_items_quantity?: number | string | null;

  @limit.measure('Peso minimo do pedido', { required: true })
  @Attribute()
  minimum_order_weight?: number | string | null;

  @limit.measure('Peso máximo do pedido') @Attribute() maximum_order_weight?: number | string | null;

  @rows('Horários', 'BookingRules', {
    scaffold_url: 'store/shipping/booking-rules',
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.booking_rules,
  })
  @HasMany()
  booking_rules?: BookingRulesModel[];

  /**
   * A new range is linked to its parent through the field named like the parent's type, here
   * `shippingmethod`. A subclass with another `type` needs a matching field in
   * `StorePostalCodeRangeModel`, as `storecarriermanual` shows.
   */
  @rows('CEPs', 'StorePostalCodeRange', {
    scaffold_url: 'store/shipping/store-postal-code-range',
    wrapper_class: 'col-12',
    displayGroup: DiplayGroups.store_postal_codes,
  })
  @HasMany()
  store_postal_codes?: StorePostalCodeRangeModel[];

  /**
   * Holds a list in spite of its singular name, since one method can serve several stores.
   */
  @ticks('Warehouse', 'Warehouse', { displayGroup: DiplayGroups.warehouse })
  @HasMany()
  warehouse?: WarehouseModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() disable_reasons?: DisableReasons | null;
}
