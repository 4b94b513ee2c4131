/*
 * Turns products, carts and orders into the event payloads of Google, Facebook's pixel and
 * Firebase. The functions keep no state: a caller passes a record and sends on the object it gets.
 * Google and the pixel receive prices and totals as they stand in the record, while Firebase
 * receives numbers, made by `toNumber`. The quantity of goods sold by weight is worked out
 * differently in each builder, so a change to one doesn't carry over to the others.
 */
import { isCountedInPortions, isPricedByKilo } from '@qov/core/data';

/** An amount or quantity as the server sends it. */
type Amount = number | string | null | undefined;
type Text = string | null | undefined;

export interface TrackedProduct {
  sku?: Text;
  name?: Text;
  weight?: Amount;
  /**
   * Only its truthiness counts, in `firebaseCheckout`.
   */
  variable_weight?: unknown;
  getDiscountPrice(): Amount;
}

export interface TrackedCartItem {
  sku?: Text;
  name?: Text;
  price?: Amount;
  base_price?: Amount;
  quantity?: Amount;
  product?: Pick<TrackedProduct, 'weight' | 'variable_weight'> | null;
}

export interface TrackedCart {
  items?: TrackedCartItem[] | null;
  subtotal?: Amount;
  total?: Amount;
  voucher_code?: Text;
  shipping_method?: { name?: Text } | null;
  payment_method?: { payment_type?: Text } | null;
  payment_method_extra_data?: object | null;
}

export interface TrackedOrderLine {
  product_sku?: Text;
  product_name?: Text;
  product_unit_type?: Text;
  product_weight?: Amount;
  quantity?: Amount;
  unit_price?: Amount;
  total_weight?: Amount;
}

export interface TrackedOrder {
  lines?: TrackedOrderLine[] | null;
  order_num?: unknown;
  total?: Amount;
  taxes?: Amount;
  shipping_price?: Amount;
  voucher_code?: Text;
}

const currency = 'BRL';

/** The events of a customer with a product: the pixel's names, and Firebase's. */
export const PRODUCT_EVENTS = {
  ViewContent: 'view_item',
  AddToWishlist: 'add_to_wishlist',
  AddToCart: 'add_to_cart',
  RemoveFromCart: 'remove_from_cart',
};
export type ProductEvent = keyof typeof PRODUCT_EVENTS;

/**
 * Null, undefined and empty text give 0, and '27.50' gives 27.5. Text that is no number gives NaN.
 */
const toNumber = (amount: Amount): number => Number(amount ?? 0);

/**
 * Lower-cases the type, so `BY_WEIGHT` and `by_weight` match alike; a missing type stays
 * undefined.
 */
const soldIn = (line: TrackedOrderLine) => ({ unit_type: line.product_unit_type?.toLowerCase() });

/**
 * For lines priced by the kilo the quantity becomes a weight: a `product_weight` of '0.250' and a
 * quantity of 2 give 0.5. Other lines pass their quantity on unconverted, so it may be text.
 */
export function googleTransaction(order: TrackedOrder) {
  return {
    transaction_id: order.order_num,
    value: order.total,
    currency,
    tax: order.taxes,
    shipping: order.shipping_price,
    items: (order.lines ?? []).map((line) => ({
      id: line.product_sku,
      name: line.product_name,
      quantity: isPricedByKilo(soldIn(line))
        ? toNumber(line.product_weight) * toNumber(line.quantity)
        : line.quantity,
      price: line.unit_price,
      currency,
    })),
  };
}

export function pixelProduct(product: TrackedProduct) {
  return {
    content_ids: product.sku,
    content_name: product.name,
    value: product.getDiscountPrice(),
    currency,
    content_type: 'product',
  };
}

export function googleProduct(product: TrackedProduct) {
  const price = product.getDiscountPrice();
  return {
    currency,
    items: [{ id: product.sku, name: product.name, price, currency, quantity: 1 }],
    value: price,
  };
}

/**
 * Takes `base_price` and the cart's `total`, where `firebaseCheckout` takes `price` and
 * `subtotal`, so the two can report different values for one cart.
 */
export function googleCheckout(cart: TrackedCart) {
  return {
    currency,
    items: (cart.items ?? []).map(({ sku, name, quantity, base_price }) => ({
      id: sku,
      name,
      quantity,
      price: base_price,
    })),
    value: cart.total,
  };
}

/**
 * Two stages add a member of their own; for others the spread of `false` adds nothing. A product
 * of variable weight counts by weight: 3 pieces of '0.500' give 1.5. Without a product the
 * quantity stays as it is.
 */
export function firebaseCheckout(stage: string, cart: TrackedCart) {
  return {
    currency,
    value: toNumber(cart.subtotal),
    coupon: cart.voucher_code || '',
    items: (cart.items ?? []).map(({ sku, name, price, quantity, product }) => ({
      item_id: sku,
      item_name: name,
      price: toNumber(price),
      quantity: toNumber(quantity) * (product?.variable_weight ? toNumber(product.weight) : 1),
    })),
    ...(stage === 'add_shipping_info' && { shipping_tier: cart.shipping_method?.name || '' }),
    ...(stage === 'add_payment_info' && { payment_type: paymentText(cart) }),
  };
}

export function firebaseProduct(product: TrackedProduct) {
  const price = toNumber(product.getDiscountPrice());
  return { value: price, currency, items: [{ item_id: product.sku, item_name: product.name, price }] };
}

/**
 * The `|| 1` in the quantity catches both 0 and NaN, so a `total_weight` of '0.000' or a missing
 * quantity is reported as 1.
 */
export function firebaseOrder(order: TrackedOrder) {
  return {
    transaction_id: order.order_num,
    currency,
    value: toNumber(order.total),
    tax: toNumber(order.taxes),
    shipping: toNumber(order.shipping_price),
    coupon: order.voucher_code || '',
    items: (order.lines ?? []).map((line) => ({
      item_id: line.product_sku,
      item_name: line.product_name,
      price: toNumber(line.unit_price),
      quantity: toNumber(isCountedInPortions(soldIn(line)) ? line.total_weight : line.quantity) || 1,
    })),
  };
}

/**
 * The brand's key depends on the payment type: `cc_brand` offline, `creditCardBrand` online.
 * Without a brand the text stands alone, and other or missing types give an empty text.
 */
function paymentText({ payment_method, payment_method_extra_data }: TrackedCart): string {
  const extra = (payment_method_extra_data ?? {}) as { cc_brand?: string; creditCardBrand?: string };
  const withBrand = (text: string, brand?: string) => (brand ? `${text}, ${brand}` : text);
  switch (payment_method?.payment_type) {
    case 'offline':
      return withBrand('Cartão Offline', extra.cc_brand);
    case 'card':
      return withBrand('Cartão Online', extra.creditCardBrand);
    case 'ticket':
      return 'Boleto';
    case 'wire':
      return 'Transferencia/Pix';
    default:
      return '';
  }
}
