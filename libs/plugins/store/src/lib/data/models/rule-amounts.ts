import { COUNT_MASK, MEASURE_MASK, MONEY_MASK } from '@qov/core/decorator';

/** The numbers of a cart that the conditions of a discount can compare, each with the mask of its values. */
export const CART_AMOUNTS = {
  'Cart.subtotal': MONEY_MASK,
  'Cart.total': MONEY_MASK,
  'Cart.shipping_price': MONEY_MASK,
  'Cart.total_quantity': COUNT_MASK,
  'Cart.weight': MEASURE_MASK,
};

/** Those of a product. */
export const PRODUCT_AMOUNTS = {
  'Product.price': MONEY_MASK,
  'Product.kilogram_price': MONEY_MASK,
  'Product.pricing_list': MONEY_MASK,
  'Product.pricing_sale': MONEY_MASK,
  'Product.exclusive_pricing_sale': MONEY_MASK,
  'Product.cost': MONEY_MASK,
  // Of all products together: mostly pieces, so that "1.500" is 1500, but also kilograms with decimals.
  'Product.quantity': { ...MEASURE_MASK, hasThousands: true },
  'Product.weight': MEASURE_MASK,
};
