import { randomInt, randomUUID } from 'node:crypto';
import { cartOffers, cartTotals, goodsIn, updateDiscountLine } from '../cart-totals.ts';
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { cents } from '../prices.ts';
import { invalid, notFound } from '../refusal.ts';
import { TYPES } from '../types/index.ts';
import { isObject, pick } from '../values.ts';
import { REFUSED, ruleFor } from '../vouchers.ts';
import { freeAtDeadline, reserve } from './booking.ts';

/** Attributes that are computed whenever a cart is read. */
const TOTALS = [
  'total_quantity',
  'subtotal',
  'savings',
  'discount',
  'shipping_price',
  'fees',
  'taxes',
  'total',
  'has_variable_weight',
  'is_shipping_required',
] as const;

const EMPTY_CART = {
  status: 'open',
  email: null,
  voucher_code: '',
  booking_deadline: null,
  extra_data: {},
  payment_method_extra_data: {},
  shipping_method_extra_data: {},
  terms: [],
};

/** Customers' carts: the server stores them and computes their totals. */
export const CART: Extension = {
  actions: {
    // Anyone with the token may read the cart; the app drops a cart that belongs to another customer.
    'GET store/cart/:token/by_token': (call) => {
      const [cart] = call.world.with('Cart', 'token', call.params.token);
      if (!cart) throw notFound('Carrinho não encontrado.');
      // A voucher may have ended since the cart was last changed.
      updateDiscountLine(cart, call.world);
      return call.one('Cart', cart);
    },
  },

  types: {
    Cart: {
      order: ['-updated'],
      fixed: ['token', 'status', 'booking_deadline', 'terms'],
      // Not those that are being ordered.
      isDisposable: ({ user, booking_slot }) => !user && !booking_slot,
      computed: {
        ...Object.fromEntries(
          TOTALS.map((name) => [name, (cart: Entry, { world }: Call) => cartTotals(cart, world)[name]]),
        ),
        available_shipping_methods: (cart, { world }) => cartOffers(cart, world),
      },
      saving: (values, before, call) => {
        if (!before)
          Object.assign(
            values,
            { ...EMPTY_CART, ...values },
            { id: unguessableId(call.world), token: randomUUID() },
          );
        for (const field of TYPES.Cart.objects!)
          if (field in values && !isObject(values[field])) values[field] = {};
        keepChoiceOnly(values);
        checkVoucher(values, before, call.world);
        reserve(values, before, call);
      },
      saved: (cart, { world }, before) => {
        updateDiscountLine(cart, world);
        if (cart.booking_deadline !== before?.booking_deadline) freeAtDeadline(cart, world);
      },
      removed: (cart, { world }) => {
        for (const line of world.with('CartItem', 'cart', cart.id)) world.remove('CartItem', line.id);
      },
    },
  },
};

/** An id with a random part, which nobody can guess. Later ids are higher: the app sorts cart lines by them. */
export function unguessableId(world: World): string {
  const ids = world.state('ids of carts', () => ({ given: 0 }));
  return String(++ids.given * 1e9 + randomInt(1e9));
}

/** Keys of `payment_method_extra_data` that the payment step may store. */
const PAYMENT_CHOICE = [
  'hold_extra',
  'creditCard_id',
  'creditCardAlias',
  'creditCardLast4',
  'creditCardBrand',
  'change',
  'cc_brand',
];

/** Drops all other payment data, such as a card's number or code: the order copies it, and staff can read orders. */
function keepChoiceOnly(values: Values): void {
  const payment = values.payment_method_extra_data;
  if (!isObject(payment)) return;
  if (!Number.isFinite(cents(Number(payment.hold_extra ?? 0))))
    throw invalid('A reserva no cartão é inválida.');
  values.payment_method_extra_data = pick(payment, PAYMENT_CHOICE);
}

function checkVoucher(values: Values, before: Entry | undefined, world: World): void {
  if (!('voucher_code' in values) || values.voucher_code === before?.voucher_code) return;
  const code = String(values.voucher_code ?? '').trim();
  values.voucher_code = code;
  if (!code) return;
  const cart = { ...before, ...values, id: before?.id ?? '' };
  if (!goodsIn(cart, world).length) throw REFUSED.emptyCart();
  const rule = ruleFor(code, world);
  if (!rule) throw REFUSED.unknown();
  if (!cartTotals(cart, world).discount) throw REFUSED.nothingOff();
  values.voucher_code = rule.voucher;
}
