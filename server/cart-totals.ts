import { cents, isWeighed, kilogramsOf, pricesIn } from './prices.ts';
import { offeredMethods, shippingPrice } from './shipping.ts';
import { discountOn, isFor, ruleFor, voucherFor } from './vouchers.ts';
import type { Entry, World } from './world.ts';

/** The price of a cart line in the cart's store. */
export interface LineAmounts {
  /** List price of one unit: a pack, a piece or a portion. `price` is what the unit costs now. */
  base_price: number;
  price: number;
  total: number;
  total_without_discount: number;
  /** Zero or negative. */
  discount: number;
}

export function lineAmounts(line: Entry, world: World): LineAmounts {
  const cart = world.get('Cart', line.cart);
  const product = world.get('Product', line.product);
  if (product) return goodsAmounts(product, Number(line.quantity), cart?.warehouse, world);
  const off = cart ? cartTotals(cart, world).discount : 0;
  return { base_price: off, price: off, total: off, total_without_discount: off, discount: 0 };
}

function goodsAmounts(product: Entry, quantity: number, store: unknown, world: World): LineAmounts {
  const { base_price: list, price } = pricesIn(world, product, String(store));
  const base_price = isWeighed(product) ? cents(list * kilogramsOf(product)) : list;
  const total = cents(price * quantity);
  const total_without_discount = cents(base_price * quantity);
  return {
    base_price,
    price,
    total,
    total_without_discount,
    discount: cents(total - total_without_discount),
  };
}

/** The customer's own lines, without those for discounts. */
export const goodsIn = (cart: Entry, world: World) =>
  world.with('CartItem', 'cart', cart.id).flatMap((line) => {
    const product = world.get('Product', line.product);
    if (!product) return [];
    const quantity = Number(line.quantity);
    return { line, product, quantity, ...goodsAmounts(product, quantity, cart.warehouse, world) };
  });

export function cartTotals(cart: Entry, world: World) {
  const goods = goodsIn(cart, world);
  const sum = (amount: (one: (typeof goods)[number]) => number) =>
    cents(goods.reduce((total, one) => total + amount(one), 0));
  const load = {
    subtotal: sum(({ total }) => total),
    total_quantity: sum(({ quantity }) => quantity),
    weight: weightOf(goods.map(({ product, quantity }) => kilogramsOf(product) * quantity)),
  };
  const method = goods.length ? world.get('ShippingMethod', cart.shipping_method) : undefined;
  // Null if the method does not deliver to the cart's address, or not that much weight.
  const shipping_price = method
    ? (shippingPrice(method, postalCodeOf(cart, world), load.weight, world) ?? null)
    : 0;
  const voucher = voucherFor(cart.voucher_code, load, world);
  const discounted = sum(({ product, total }) => (isFor(product, voucher) ? total : 0));
  const discount = voucher ? discountOn(discounted, voucher) : 0;
  return {
    ...load,
    savings: sum(({ discount: off }) => -off),
    discount,
    voucher: discount ? voucher : undefined,
    shipping_price,
    fees: shipping_price ?? 0,
    taxes: 0,
    total: cents(load.subtotal + discount + (shipping_price ?? 0)),
    has_variable_weight: goods.some(({ product }) => !!product.variable_weight),
    is_shipping_required: goods.length > 0,
  };
}

/** Rounded to the gram: binary rounding errors would put a cart of 25 kg over a limit of 25 kg. */
const weightOf = (weights: number[]) => Number(weights.reduce((sum, weight) => sum + weight, 0).toFixed(3));

/** The shipping methods that the store offers for this cart. */
export const cartOffers = (cart: Entry, world: World) =>
  offeredMethods(cart.warehouse, postalCodeOf(cart, world), cartTotals(cart, world), world);

function postalCodeOf(cart: Entry, world: World): string | undefined {
  const address = world.get('Address', cart.shipping_address);
  return address && String(address.postal_code ?? '');
}

export const discountLines = (cart: Entry, world: World) =>
  world.with('CartItem', 'cart', cart.id).filter(({ product }) => !product);

/** Adds, replaces or removes the cart line that shows the voucher's discount. */
export function updateDiscountLine(cart: Entry, world: World): void {
  const rule = cartTotals(cart, world).discount ? ruleFor(cart.voucher_code, world) : undefined;
  const name = rule?.name;
  const shown = discountLines(cart, world);
  for (const line of shown) if (discountName(line) !== name) world.remove('CartItem', line.id);
  if (name && !shown.some((line) => discountName(line) === name))
    world.add('CartItem', {
      cart: cart.id,
      product: null,
      quantity: 1,
      data: { name },
      customer_notes: null,
    });
}

export const discountName = ({ data }: Entry) => (data as Record<string, unknown> | undefined)?.name;
