import type { Extension, Values, World } from '../extension.ts';
import { FLAGS, lineSoldNow, pickedTotal } from '../order-lines.ts';
import { isPicked } from '../order-steps.ts';
import { forbidden, invalid } from '../refusal.ts';
import { refuseDeviation, refuseSecond } from '../staff-work.ts';
import { keepOnly } from '../values.ts';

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
      computed: {
        product_id: ({ product }) => product,
        total: (line, { world }) => {
          const order = world.get('Order', line.order);
          return line.product && order && isPicked(order, world) ? pickedTotal(line) : line.total;
        },
        total_fullfilled: pickedTotal,
      },
      saving: (values, before, call) => {
        const { world } = call;
        const order = world.get('Order', before?.order ?? values.order);
        // After picking, the customer is charged for these lines.
        if (order && isPicked(order, world)) throw forbidden('A separação desse pedido já terminou.');
        refuseSecond('collector_assigned', order, call);
        const marks = [...FLAGS, 'quantity_fulfilled', 'collector_notes'];
        keepOnly(values, before ? marks : [...marks, 'order', 'product', 'quantity', 'replaces']);
        refuseDeviation(values, before, call);
        if (!before) values.quantity ??= 1;
        for (const flag of FLAGS) if (flag in values) values[flag] = Number(values[flag]) ? 1 : 0;
        for (const field of ['quantity', 'quantity_fulfilled'])
          if (field in values && !(Number(values[field]) >= 0)) throw invalid('Quantidade inválida.');
        if (!before) Object.assign(values, { ...soldNow(values, world), ...values });
      },
    },
  },
};

/** A product that staff adds costs what the store asks for it today. */
function soldNow({ order: id, product: productId, quantity }: Values, world: World): Values {
  const order = world.get('Order', id);
  const product = world.get('Product', productId);
  if (!order || !product) throw invalid('Informe o pedido e o produto.');
  return lineSoldNow(product, Number(quantity), order.warehouse, world);
}
