import type { Entry, Extension, Values, World } from '../extension.ts';
import { FLAGS, isPaidByWeight, lineSoldNow, pickedTotal } from '../order-lines.ts';
import { isPicked } from '../order-steps.ts';
import { cents } from '../prices.ts';
import { forbidden, invalid } from '../refusal.ts';
import { refuseDeviation, refuseSecond } from '../staff-work.ts';
import { keepOnly } from '../values.ts';
import { totalsOf } from './orders.ts';

/** The lines of orders, which collectors pick, cancel and replace. */
export const ORDER_LINES: Extension = {
  actions: {
    'PATCH store/order-line/:id/cancel': (call) => {
      const left = { cancelled: 1, collected: 0, replaced: 0, quantity_fulfilled: 0 };
      return call.one('OrderLine', call.save('OrderLine', left, call.params.id));
    },
    'POST store/order-line/:id/replace': (call) => {
      const { id, order } = call.find('OrderLine', call.params.id);
      const line = call.save('OrderLine', { ...call.sent('OrderLine'), order, replaces: id });
      call.save('OrderLine', { replaced: 1, collected: 0, quantity_fulfilled: 0 }, id);
      return call.one('OrderLine', line, 201);
    },
  },

  types: {
    OrderLine: {
      secret: ['is_added', 'is_discounted'],
      computed: {
        product_id: ({ product }) => product,
        unit_price: (line, { world }) => (line.product ? line.unit_price : discountOf(line, world)),
        total: (line, { world }) => {
          if (!line.product) return discountOf(line, world);
          const order = world.get('Order', line.order);
          return order && isPicked(order, world) ? pickedTotal(line) : line.total;
        },
        total_fullfilled: pickedTotal,
      },
      saving: (values, before, call) => {
        const { world } = call;
        const order = world.get('Order', before?.order ?? values.order);
        // After picking, the customer is charged for these lines.
        if (order && isPicked(order, world)) throw forbidden('A separação desse pedido já terminou.');
        refuseSecond('collector_assigned', order, call);
        const line = before ?? world.get('OrderLine', values.replaces);
        // The line without a product shows the discount, which only the server changes.
        if (line && !line.product) throw forbidden();
        const marks = [...FLAGS, 'quantity_fulfilled', 'collector_notes'];
        keepOnly(values, before ? marks : [...marks, 'order', 'product', 'quantity', 'replaces']);
        refuseDeviation(values, before, call);
        if (!before) values.quantity ??= 1;
        for (const flag of FLAGS) if (flag in values) values[flag] = Number(values[flag]) ? 1 : 0;
        // Another phone may have taken the line off the order while this one asked how much was picked.
        const isOffOrder = before?.cancelled || before?.replaced;
        if (isOffOrder && (values.collected || Number(values.quantity_fulfilled)))
          throw invalid('Este item não está no pedido.');
        if (!before) Object.assign(values, { ...soldNow(values, world), ...values });
        const most = isPaidByWeight({ ...before, ...values }) ? MOST_KILOGRAMS : MOST_PIECES;
        for (const field of ['quantity', 'quantity_fulfilled'])
          if (field in values && !(Number(values[field]) >= 0 && Number(values[field]) <= most))
            throw invalid('Quantidade inválida.');
      },
    },
  },
};

/** No line holds more than this: a larger amount is a typing error, such as grams or a barcode. */
const MOST_KILOGRAMS = 1000;
const MOST_PIECES = 10_000;

/** A product that staff adds costs what the store asks for it today. Its quantity is in kilograms if it is weighed. */
function soldNow({ order: id, product: productId, quantity }: Values, world: World): Values {
  const order = world.get('Order', id);
  const product = world.get('Product', productId);
  if (!order || !product) throw invalid('Informe o pedido e o produto.');
  const line = { ...lineSoldNow(product, Number(quantity), order, world), is_added: true };
  if (!isPaidByWeight(line)) return line;
  return {
    ...line,
    total: cents(line.unit_price * Number(quantity)),
    total_weight: Number(quantity).toFixed(3),
  };
}

/** The line without a product shows what the order's voucher takes off at the moment. */
function discountOf(line: Entry, world: World): number {
  const order = world.get('Order', line.order);
  return order ? totalsOf(order, world).discount : 0;
}
