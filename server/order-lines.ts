import { cents, isWeighed, kilogramsOf, pricesIn, type Prices } from './prices.ts';
import type { Values } from './values.ts';
import { discountOn, isFor, type Voucher } from './vouchers.ts';
import type { Entry, World } from './world.ts';

/** An order line with a copy of the product's data, which later changes of the product do not reach. */
export function orderLineOf(product: Entry, prices: Prices, quantity: number, categories: readonly Entry[]) {
  const weighed = isWeighed(product);
  return {
    product: product.id,
    product_name: product.name,
    product_sku: product.sku,
    product_weight: product.weight,
    product_unit_type: product.unit_type,
    categories: categories.map(({ id, name }) => ({ id, name })),
    quantity,
    unit_cost: product.cost,
    unit_base_price: prices.base_price,
    // Weighed goods are paid by the kilogram.
    unit_price: weighed ? prices.kilogram_price : prices.price,
    total: cents(prices.price * quantity),
    total_weight: (kilogramsOf(product) * quantity).toFixed(3),
    is_shipping_required: true,
    ...UNTOUCHED,
  };
}

/** The line of an order for a product at the store's present price. */
export function lineSoldNow(product: Entry, quantity: number, order: Entry, world: World) {
  const ids = product.categories as string[];
  const categories = ids.flatMap((id) => world.get('ProductCategory', id) ?? []);
  const prices = pricesIn(world, product, String(order.warehouse));
  return {
    ...orderLineOf(product, prices, quantity, categories),
    is_discounted: isFor(product, voucherOf(order)),
  };
}

/** Undefined for orders without a discount, and for those that were placed before orders kept their voucher. */
const voucherOf = ({ voucher }: Entry) => voucher as Voucher | undefined;

export const isPaidByWeight = ({ product_unit_type }: Values) => isWeighed({ unit_type: product_unit_type });

/** An order shows its discount as a line without a product. */
export const discountLineOf = (name: unknown, total: number) => ({
  product: null,
  product_name: name,
  product_sku: '',
  product_unit_type: 'regular',
  categories: [],
  quantity: 1,
  unit_price: total,
  total,
  is_shipping_required: false,
  ...UNTOUCHED,
});

/** Fields that the collector sets while picking, stored as 0 or 1. */
export const FLAGS = ['not_found', 'cancelled', 'collected', 'replaced'] as const;

const UNTOUCHED = {
  quantity_fulfilled: 0,
  not_found: 0,
  cancelled: 0,
  collected: 0,
  replaced: 0,
  replaces: null,
  tax_rate: 0,
  customer_notes: null,
  collector_notes: null,
  data: {},
};

/** The price of the picked goods of a line. */
export const pickedTotal = (line: Entry): number =>
  cents(Number(line.unit_price) * Number(line.quantity_fulfilled));

/**
 * The amount that a product's line adds to its order: for the ordered quantity until the collector has marked the line
 * as collected, replaced or cancelled, or has finished the whole order; then for the picked quantity.
 */
function amountOf(line: Entry, isOrderPicked: boolean): number {
  const isSettled = line.collected || line.replaced || line.cancelled;
  return isOrderPicked || isSettled ? pickedTotal(line) : Number(line.total);
}

export function orderTotals(order: Entry, lines: readonly Entry[], isOrderPicked: boolean) {
  const goods = lines.filter(({ product }) => product);
  const sum = (some: Entry[]) =>
    cents(some.reduce((total, line) => total + amountOf(line, isOrderPicked), 0));
  const subtotal = sum(goods);
  const voucher = voucherOf(order);
  const shown = lines.find(({ product, cancelled }) => !product && !cancelled);
  const discounted = goods.filter(({ is_discounted }) => is_discounted);
  const discount = shown && voucher ? discountOn(sum(discounted), voucher) : Number(shown?.total ?? 0);
  // Nothing is delivered if nothing was found.
  const shipping_price = subtotal ? Number(order.shipping_price) || 0 : 0;
  return {
    subtotal,
    discount,
    discount_amount: discount,
    shipping_price,
    total: Math.max(0, cents(subtotal + discount + shipping_price)),
  };
}
