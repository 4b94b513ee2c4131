import { discountName, updateDiscountLine, lineAmounts, type LineAmounts } from '../cart-totals.ts';
import type { Call, Entry, Extension, World } from '../extension.ts';
import { forbidden, invalid } from '../refusal.ts';
import { isObject, keepOnly } from '../values.ts';
import { checkStock } from '../stock.ts';
import { unguessableId } from './cart.ts';

const AMOUNTS: (keyof LineAmounts)[] = ['base_price', 'price', 'total', 'total_without_discount', 'discount'];

/** The lines of carts: one for each product, and one for the discount of a voucher. */
export const CART_LINES: Extension = {
  actions: {
    // `filter[cart]` is required: without it, anyone could list what is in the carts of all visitors.
    'GET store/cart-item': (call) => {
      const cart = call.find('Cart', call.query.get('filter[cart]'));
      // A voucher may have ended since the cart was last changed.
      updateDiscountLine(cart, call.world);
      return call.list('CartItem', { rows: call.world.with('CartItem', 'cart', cart.id) });
    },

    'POST store/cart-item': (call) => {
      const sent = call.sent('CartItem');
      const cart = call.find('Cart', sent.cart);
      const same = call.world
        .with('CartItem', 'cart', cart.id)
        .find(({ product }) => product && product === sent.product);
      if (!same) return call.one('CartItem', call.save('CartItem', sent), 201);
      const { customer_notes = same.customer_notes } = sent;
      const quantity = Number(same.quantity) + amountOf(sent.quantity);
      return call.one('CartItem', call.save('CartItem', { quantity, customer_notes }, same.id), 201);
    },
  },

  types: {
    CartItem: {
      computed: {
        ...Object.fromEntries(
          AMOUNTS.map((name) => [name, (line: Entry, { world }: Call) => lineAmounts(line, world)[name]]),
        ),
        name: (line, { world }) => productOf(line, world)?.name ?? discountName(line),
        sku: (line, { world }) => productOf(line, world)?.sku ?? '',
        unit_type: (line, { world }) => productOf(line, world)?.unit_type ?? 'regular',
        is_shipping_required: (line) => !!line.product,
      },
      saving: (values, before, { world }) => {
        if (before) refuseDiscount(before);
        keepOnly(values, ['quantity', 'data', 'customer_notes', ...(before ? [] : ['cart', 'product'])]);
        if (!before) Object.assign(values, { id: unguessableId(world), customer_notes: null, ...values });
        // The collector's page for the order would fail on a note that is no text.
        if (typeof (values.customer_notes ?? '') !== 'string') throw invalid('A observação é um texto.');
        if (!before || 'data' in values) values.data = isObject(values.data) ? values.data : {};
        if (before && !('quantity' in values)) return;
        values.quantity = amountOf(values.quantity);
        // A smaller quantity is always accepted, even if the store has less than that.
        if (Number(values.quantity) <= Number(before?.quantity ?? 0)) return;
        checkStock({ id: '', ...before, ...values }, world);
      },
      saved: renewCart,
      removing: refuseDiscount,
      removed: renewCart,
    },
  },
};

const productOf = ({ product }: Entry, world: World) => world.get('Product', product);

/** Only the server changes the line that shows a discount. */
function refuseDiscount({ product }: Entry): void {
  if (!product) throw forbidden();
}

function renewCart({ cart: id }: Entry, { world }: Call): void {
  const cart = world.get('Cart', id);
  if (!cart) return;
  world.change('Cart', cart.id, { updated: new Date().toISOString() });
  updateDiscountLine(cart, world);
}

function amountOf(quantity: unknown): number {
  const amount = Number(quantity);
  if (!Number.isInteger(amount) || amount < 1) throw invalid('Quantidade inválida.');
  return amount;
}
