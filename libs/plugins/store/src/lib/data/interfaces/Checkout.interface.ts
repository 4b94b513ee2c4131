/** How the customer pays. Never the card's security code: the server sends this back with carts and orders. */
export interface PaymentChoice {
  /** The id of the `CreditCard` record that is charged online. */
  creditCard_id?: string;
  creditCardAlias?: string;
  creditCardLast4?: string;
  creditCardBrand?: string;
  /** Reserved on the card above the total, for goods that are still to be weighed. */
  hold_extra?: number;
  /** The cash amount that the customer pays with. */
  change?: number;
  /** The brand of the card that the customer presents at the door or counter. */
  cc_brand?: string;
}

export interface ShippingChoice {
  slotDate?: string;
  slotTime?: { start: string; end: string };
}

export type ShippingMethodType = 'delivery' | 'pickup';

export type ShippingLimit =
  | 'minimum_order_price'
  | 'maximum_order_price'
  | 'minimum_items_quantity'
  | 'maximum_items_quantity'
  | 'minimum_order_weight'
  | 'maximum_order_weight';

/** The limits of a shipping method that a cart breaks, with their values. Absent if the method can be chosen. */
export type DisableReasons = Partial<Record<ShippingLimit, number | string>>;

/** A shipping method as the server offers it for one cart. */
export interface AvailableShippingMethod {
  id: string | number;
  type: ShippingMethodType;
  name: string;
  description?: string | null;
  price: number;
  disable_reasons?: DisableReasons | null;
}
