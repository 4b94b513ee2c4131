import { ProductModel } from '../../models/Product.model';

const join = (...names: string[]) => names.join(',');
const of = (relation: string, ...names: string[]) => names.map((name) => `${relation}.${name}`);

const ADDRESS = [
  'id',
  'nickname',
  'number',
  'street_address_1',
  'street_address_2',
  'street_address_3',
  'city',
];

/** The fields that are chosen in the checkout. After a lost answer, the phone saves what it holds of them again. */
export const CHOICES = [
  'warehouse',
  'shipping_address',
  'billing_address',
  'shipping_method',
  'shipping_method_extra_data',
  'booking_slot',
  'payment_method',
  'payment_method_extra_data',
  'origin',
] as const;

/** The related records that come with every lookup of a whole cart. */
export const baseCartIncludes = join(
  'billing_address',
  'shipping_address',
  'user',
  'warehouse',
  'warehouse.address',
  'booking_slot',
  'shipping_method',
);

/** The fields that are read again after a change of the cart: the server computes most of them. */
export const REFRESHED_FIELDS = [
  'email',
  'status',
  'total',
  'subtotal',
  'fees',
  'discount',
  'shipping_price',
  'created',
  'updated',
  'savings',
  'booking_deadline',
  'has_variable_weight',
  'payment_method_extra_data',
  'shipping_method_extra_data',
  'extra_data',
] as const;

/** The cart's own fields in a lookup of the whole cart, besides its id and its lines. */
export const CART_FIELDS = [
  ...REFRESHED_FIELDS,
  'token',
  'voucher_code',
  'user',
  'billing_address',
  'shipping_address',
  'booking_slot',
  'warehouse',
  'shipping_method',
  // Only its id: `CartReader` reads the record where the phone lacks it.
  'payment_method',
] as const;

export const baseCartFields = join(
  'id',
  ...CART_FIELDS,
  ...['user.id', 'billing_address.id', 'warehouse.id', 'warehouse.address'],
  ...of('shipping_address', ...ADDRESS, 'state', 'postal_code', 'phone', 'user'),
  ...of('booking_slot', 'id', 'day', 'time_start', 'time_end', 'safe_time', 'is_available'),
  ...of('warehouse.address', ...ADDRESS, 'state', 'postal_code', 'phone'),
);

const ITEM_FIELDS = join(
  ...['id', 'quantity', 'data', 'base_price', 'price', 'discount', 'total', 'is_shipping_required', 'name'],
  ...['sku', 'unit_type', 'updated', 'customer_notes', 'product', 'total_without_discount'],
);

/** The query of a cart's lines with their products and stock. */
export const cartItemsQuery = (cartId: string) => ({
  fields: { CartItem: ITEM_FIELDS, Product: ProductModel.BASE_FIELDS_MARKET },
  include: 'product,product.inventory',
  filter: { cart: cartId },
  page: { size: 50, number: 1 },
});

export const ITEM_PRICE_FIELDS = [
  'id',
  'data',
  'base_price',
  'price',
  'discount',
  'total',
  'total_without_discount',
  'updated',
] as const;
