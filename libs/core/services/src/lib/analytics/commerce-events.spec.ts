/*
 * Checks the payloads of `commerce-events` against one shared product, cart and order. The
 * fixtures hold most amounts as text, so the expected values show which builders pass text on and
 * which turn it into numbers. Quantities need the most care: the same cart line counts in pieces
 * for Google and by weight for Firebase.
 */
import * as commerce from './commerce-events';

const product = {
  sku: '7',
  name: 'Uva',
  weight: '0.500',
  variable_weight: true,
  getDiscountPrice: () => '9.90',
};
/**
 * `Uva` has a `price` below its `base_price` and a product with a weight, so a builder that reads
 * the wrong member fails. `Pão` has no product, so its quantity must stay 2.
 */
const cart = {
  subtotal: '20.00',
  total: '27.50',
  voucher_code: null,
  shipping_method: { name: 'Entrega' },
  items: [
    { sku: '7', name: 'Uva', price: '4.95', base_price: '5.50', quantity: 3, product },
    { sku: '8', name: 'Pão', price: '1.00', base_price: '1.00', quantity: 2, product: null },
  ],
};
const line = { product_sku: '7', product_name: 'Uva', unit_price: 10, quantity: 2, product_weight: '0.250' };
/**
 * Each argument overrides members of `line`, so `order({}, {})` has two lines with the default
 * members.
 */
const order = (...lines: object[]) => ({
  order_num: '100',
  total: '27.50',
  taxes: '0.00',
  shipping_price: '7.50',
  voucher_code: 'UVA10',
  lines: lines.map((members) => ({ ...line, ...members })),
});

it('tells Google of a product, a checkout and an order', () => {
  expect(commerce.googleProduct(product)).toEqual({
    currency: 'BRL',
    items: [{ id: '7', name: 'Uva', price: '9.90', currency: 'BRL', quantity: 1 }],
    value: '9.90',
  });
  expect(commerce.googleCheckout(cart)).toEqual({
    currency: 'BRL',
    items: [
      { id: '7', name: 'Uva', quantity: 3, price: '5.50' },
      { id: '8', name: 'Pão', quantity: 2, price: '1.00' },
    ],
    value: '27.50',
  });
  // The first line is sold by weight: 0.250 × 2 = 0.5. The second has no unit type and keeps its
  // quantity of 2.
  const sold = commerce.googleTransaction(order({ product_unit_type: 'weight_by_unit' }, {}));
  expect(sold).toMatchObject({ transaction_id: '100', value: '27.50', tax: '0.00', shipping: '7.50' });
  expect(sold.items.map(({ quantity }) => quantity)).toEqual([0.5, 2]);
});

it('tells Firebase of a product, a checkout and an order in numbers', () => {
  expect(commerce.firebaseProduct(product)).toEqual({
    value: 9.9,
    currency: 'BRL',
    items: [{ item_id: '7', item_name: 'Uva', price: 9.9 }],
  });
  expect(commerce.firebaseCheckout('begin_checkout', cart)).toEqual({
    currency: 'BRL',
    value: 20,
    coupon: '',
    items: [
      { item_id: '7', item_name: 'Uva', price: 4.95, quantity: 1.5 },
      { item_id: '8', item_name: 'Pão', price: 1, quantity: 2 },
    ],
  });
  // The upper-case type must count like the lower-case one. A weight of 0.000 falls back to 1, and
  // `weight_by_unit` ignores `total_weight` and keeps the quantity 2.
  const sold = commerce.firebaseOrder(
    order(
      { product_unit_type: 'BY_WEIGHT', total_weight: '0.480' },
      { product_unit_type: 'by_weight', total_weight: '0.000' },
      { product_unit_type: 'weight_by_unit', total_weight: '0.480' },
    ),
  );
  expect(sold).toMatchObject({ transaction_id: '100', value: 27.5, tax: 0, shipping: 7.5, coupon: 'UVA10' });
  expect(sold.items.map(({ quantity }) => quantity)).toEqual([0.48, 1, 2]);
});

it.each([
  { stage: 'add_shipping_info', added: { shipping_tier: 'Entrega' } },
  {
    stage: 'add_payment_info',
    payment_type: 'card',
    extra: { creditCardBrand: 'visa' },
    added: 'Cartão Online, visa',
  },
  {
    stage: 'add_payment_info',
    payment_type: 'offline',
    extra: { cc_brand: 'elo' },
    added: 'Cartão Offline, elo',
  },
  { stage: 'add_payment_info', payment_type: 'offline', extra: null, added: 'Cartão Offline' },
  { stage: 'add_payment_info', payment_type: 'ticket', added: 'Boleto' },
  { stage: 'add_payment_info', payment_type: 'wire', added: 'Transferencia/Pix' },
  { stage: 'add_payment_info', payment_type: undefined, added: '' },
])('adds $added at the stage $stage', ({ stage, payment_type, extra, added }) => {
  // `extra` is null in one row and undefined in those that leave it out; neither may break the
  // text.
  const paid = { ...cart, payment_method: { payment_type }, payment_method_extra_data: extra };
  expect(commerce.firebaseCheckout(stage, paid)).toMatchObject(
    typeof added === 'string' ? { payment_type: added } : added,
  );
});
