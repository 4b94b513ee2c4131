import {
  cartOffers,
  cartTotals,
  discountLines,
  discountName,
  goodsIn,
  updateDiscountLine,
} from '../cart-totals.ts';
import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { discountLineOf, lineSoldNow } from '../order-lines.ts';
import { addCharge } from '../order-payment.ts';
import { cents, inventoryIn } from '../prices.ts';
import { invalid, notFound } from '../refusal.ts';
import { brokenLimits, isPickup } from '../shipping.ts';
import { isFull } from '../slots.ts';
import { amountTaken, checkStock } from '../stock.ts';
import { ruleFor } from '../vouchers.ts';

/** Turns a cart into an order, once. */
export const PLACE_ORDER: Extension = {
  actions: {
    'GET store/cart/:id/complete_order': (call) => {
      const { world, params } = call;
      const user = call.user!;
      // The app repeats the request when its answer was lost: it gets the same order.
      const placed = world.with('Order', 'cart', params.id).find((order) => order.user === user.id);
      if (placed) return call.one('Order', placed);

      const cart = call.find('Cart', params.id);
      if (cart.user && cart.user !== user.id) throw notFound();
      refuseUnlessReady(cart, call);
      const order = place(cart, user, world);
      call.remove('Cart', cart.id);
      return call.one('Order', order);
    },
  },
  types: { Order: { secret: ['cart', 'voucher'] } },
};

function refuseUnlessReady(cart: Entry, { world, user }: Call): void {
  const goods = goodsIn(cart, world);
  const offer = cartOffers(cart, world).find(({ id }) => id === cart.shipping_method);
  const payment = world.get('PaymentMethod', cart.payment_method);
  const store = world.get('Warehouse', cart.warehouse);
  const address = destination(cart, world);
  const slot = world.get('BookingSlot', cart.booking_slot);
  const card = world.get('CreditCard', choice(cart).creditCard_id);
  const missing =
    (!goods.length && 'Seu carrinho está vazio.') ||
    (!store && 'Escolha uma loja.') ||
    (store && !store.is_active && `${store.name} não recebe mais pedidos. Escolha outra loja.`) ||
    brokenValueLimit(cart, world) ||
    (!offer && 'O método de envio não está disponível para o seu pedido. Escolha outro.') ||
    (offer && 'disable_reasons' in offer && `Seu pedido não cumpre os limites de "${offer.name}".`) ||
    (!address && 'Escolha um endereço.') ||
    // Staff can read the addresses of others. That of a store, which a pickup leaves on the cart, belongs to nobody.
    (offer?.type === 'delivery' && address?.user !== user!.id && OTHER_ADDRESS) ||
    (!slot && 'Sua reserva de horário terminou. Escolha um novo horário.') ||
    // A customer's carts share one reserved place, so another of them may have used it.
    (slot && isFull(slot) && 'Esse horário acabou de ser preenchido. Escolha outro horário.') ||
    (!payment?.enabled && 'Escolha uma forma de pagamento.') ||
    (offer && payment && !isPaymentAllowed(payment, offer.type, cart, world) && OTHER_PAYMENT) ||
    (payment?.payment_type === 'card' && card?.user !== user!.id && 'Escolha um dos seus cartões.');
  if (missing) throw invalid(missing);
  for (const { line } of goods) checkStock(line, world);

  // The voucher may have ended since the cart was last read: customers never pay more than they were shown.
  const shown = discountLines(cart, world).length;
  updateDiscountLine(cart, world);
  if (discountLines(cart, world).length < shown)
    throw invalid('Seu cupom não vale mais. Confira o novo total do pedido.');
}

/** Like the app, the server takes no order whose goods come to exactly the minimum or the maximum. */
function brokenValueLimit(cart: Entry, world: World): string | false {
  const { subtotal } = cartTotals(cart, world);
  const { min_price_value, max_price_value } = world.settings();
  const least = Number(min_price_value) || 0;
  const most = Number(max_price_value) || Infinity;
  if (subtotal <= least) return `O pedido mínimo é de ${reais.format(least)}.`;
  return subtotal >= most && `O pedido máximo é de ${reais.format(most)}.`;
}

const reais = new Intl.NumberFormat('pt-BR', { style: 'currency', currency: 'BRL' });

const OTHER_ADDRESS = 'A entrega só pode ir para um dos seus endereços. Escolha um deles.';

const OTHER_PAYMENT = 'A forma de pagamento não vale para esse pedido. Escolha outra forma de pagamento.';

/** Whether the payment method is still allowed: the cart may have changed since the customer chose it. */
function isPaymentAllowed(payment: Entry, travels: unknown, cart: Entry, world: World): boolean {
  const totals = cartTotals(cart, world);
  return (
    [travels, 'delivery_and_pickup'].includes(payment.shipping_methods_allowed) &&
    !brokenLimits(payment, { ...totals, subtotal: totals.total })
  );
}

const choice = (cart: Entry) => cart.payment_method_extra_data as Record<string, unknown>;

/** The store's address for orders that are picked up, whatever address the cart had before. */
function destination(cart: Entry, world: World): Entry | undefined {
  const store = world.get('Warehouse', cart.warehouse);
  return world.get('Address', isPickup(cart, world) ? store?.address : cart.shipping_address);
}

/** The cart may still have that of a customer who has taken their name off it. */
function billingAddress(cart: Entry, user: Entry, world: World): Entry | undefined {
  const chosen = world.get('Address', cart.billing_address);
  return chosen?.user === user.id ? chosen : world.get('Address', user.default_billing_address);
}

function place(cart: Entry, user: Entry, world: World): Entry {
  const { savings, shipping_price, total, voucher } = cartTotals(cart, world);
  const now = new Date().toISOString();
  const order = world.add('Order', {
    ...taken(cart, COPIED),
    cart: cart.id,
    order_num: String(FIRST_NUMBER + world.all('Order').length),
    remote_id: null,
    status: 'awaiting_fulfillment',
    step: world.with('OrderStep', 'slug', 'pending_fulfillment')[0]!.id,
    user: user.id,
    user_email: user.email,
    // Links to the addresses themselves: the order gets a copy once one of them is changed or deleted.
    shipping_address: destination(cart, world)?.id ?? null,
    billing_address: billingAddress(cart, user, world)?.id ?? null,
    shipping_m_id: cart.shipping_method,
    payment_m_id: cart.payment_method,
    shipping_price,
    voucher,
    taxes: 0,
    extra_data: { savings },
    extra_payment_data: {
      credit_card_brand: choice(cart).creditCardBrand ?? choice(cart).cc_brand ?? '',
    },
    customer_note: '',
    collector_assigned: null,
    packer_assigned: null,
    deliveryman_assigned: null,
    created: now,
    updated: now,
  });
  for (const line of linesFor(order, cart, world))
    world.add('OrderLine', { ...line, order: order.id, created: now });
  charge(order, total, world);
  countSale(cart, world);
  return order;
}

const FIRST_NUMBER = 48_000;

const COPIED = [
  'warehouse',
  'shipping_method',
  'shipping_method_extra_data',
  'booking_slot',
  'payment_method',
  'payment_method_extra_data',
  'origin',
  'voucher_code',
];

const taken = (row: Entry, fields: string[]): Values =>
  Object.fromEntries(fields.map((field) => [field, row[field] ?? null]));

function linesFor(order: Entry, cart: Entry, world: World): Values[] {
  const goods = goodsIn(cart, world).map(({ line, product, quantity }) => ({
    ...lineSoldNow(product, quantity, order, world),
    customer_notes: line.customer_notes,
  }));
  const { discount } = cartTotals(cart, world);
  const discounts = discountLines(cart, world).map((line) => discountLineOf(discountName(line), discount));
  return [...goods, ...discounts];
}

/** Puts a hold on a card until the order has been picked. Other online payments start as pending. */
function charge(order: Entry, total: number, world: World): void {
  const type = world.get('PaymentMethod', order.payment_method)!.payment_type;
  if (type === 'offline') return;
  const { creditCard_id: credit_card = null, hold_extra } = choice(order);
  const isCard = type === 'card';
  addCharge(order, world, {
    credit_card,
    billing_address: order.billing_address,
    transaction_id: `T${order.order_num}`,
    status: isCard ? 'success' : 'pending',
    total,
    hold_amount: isCard ? cents(total + Math.max(0, Number(hold_extra) || 0)) : 0,
  });
}

function countSale(cart: Entry, world: World): void {
  for (const { product, quantity } of goodsIn(cart, world)) {
    const stock = inventoryIn(world, product, String(cart.warehouse));
    const left = Number(stock?.quantity) - amountTaken(product, quantity);
    if (stock && product.track_inventory)
      world.change('Inventory', stock.id, { quantity: Math.max(0, Number(left.toFixed(3))) });
  }
  const slot = world.get('BookingSlot', cart.booking_slot);
  if (slot) world.change('BookingSlot', slot.id, { allocated: Number(slot.allocated) + 1 });
  const rule = cartTotals(cart, world).discount ? ruleFor(cart.voucher_code, world) : undefined;
  if (rule) world.change('CartRule', rule.id, { used: Number(rule.used ?? 0) + 1 });
}
