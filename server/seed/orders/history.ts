/*
 * Expands the short orders of PLACED into full records: orders, lines, transactions, boxes and
 * booking slots. `recordsOf` runs once for each order while the module loads, and HISTORY keeps
 * the results, from which the exported lists are derived. Lines are built first, since the order
 * needs their savings and the total needs both; `chargesOf` then works from that total. The
 * constants used on this path must stand above HISTORY.
 */
import { discountLineOf, orderLineOf, orderTotals } from '../../order-lines.ts';
import { cents, pricesOf } from '../../prices.ts';
import type { TypeName } from '../../types/index.ts';
import type { Voucher } from '../../vouchers.ts';
import type { Row, Seed } from '../../world.ts';
import { CORE_SEED } from '../core.ts';
import { STORE_SEED } from '../store.ts';
import { BASKETS, PLACED, type Placed } from './placed.ts';
import { SHIPPING_METHODS, slotsFor } from './shipping.ts';

/**
 * The place in this list gives the id of a step, here and in `stepId`, so reordering changes the
 * ids. The first step is the default one.
 */
const STEPS: [slug: string, label: string, status: string][] = [
  ['pending_fulfillment', 'Aguardando separação', 'awaiting_fulfillment'],
  ['processing_fulfillment', 'Em separação', 'awaiting_fulfillment'],
  ['finished_fulfillment', 'Separado', 'awaiting_fulfillment'],
  ['packing_fulfillment', 'Aguardando embalagem', 'awaiting_fulfillment'],
  ['fulfillment_completed', 'Embalado', 'awaiting_fulfillment'],
  ['pending_shipment', 'Aguardando entrega', 'awaiting_shipment'],
  ['awaiting_pickup', 'Aguardando retirada', 'awaiting_pickup'],
];

/** `payment_method_extra_data` of orders, by the id of the payment method. */
const CHOICES: Record<string, object> = {
  2: { creditCardAlias: 'Cartão do dia a dia', creditCardLast4: '4242', creditCardBrand: 'visa' },
  3: { change: 400 },
  4: { cc_brand: 'Elo' },
  5: { cc_brand: 'Visa' },
};
const WELCOME: Voucher = { rule_type: 'percentage', value: '10', item_conditions: {}, cart: {} };
const CARD = '2';
/**
 * Ids from the list of payment methods: PIX, credit card and boleto. Their orders have a
 * transaction from the start, the others once they are in a status of HANDED_OVER.
 */
const ONLINE = ['1', CARD, '6'];
const HANDED_OVER = ['completed', 'refunded', 'partially_refunded'];

/**
 * Compares strictly, so ids must be strings. Gives undefined when no row matches; the `!` of
 * callers doesn't check that.
 */
const find = (seed: Seed, type: TypeName, id: unknown) => seed[type]!.find((row) => row.id === id);

/** The records of one order. */
function recordsOf(placed: Placed, at: number) {
  const { user: userId, payment, status, step, daysAgo, more } = placed;
  const id = String(5001 + at);
  const order_num = String(48_000 + at);
  // The extra hour keeps new orders in the past: 0 days gives one hour ago, 1 day gives 25 hours
  // ago.
  const created = new Date(Date.now() - (daysAgo * 24 + 1) * 60 * 60 * 1000).toISOString();
  const user = find(CORE_SEED, 'User', userId)!;
  const method = SHIPPING_METHODS.find((one) => one.id === placed.method)!;
  const store = (method.warehouse as string[])[0]!;
  // Without `due`, an order placed today is expected in 1 day, one from yesterday today (0), and
  // one from 176 days ago 175 days back.
  const slots = slotsFor(placed.method, placed.due ?? 1 - daysAgo);
  // A copy, so that `allocated` doesn't change the slot in the list. The remainder spreads orders
  // over the slots of the day.
  const slot = { ...slots[at % slots.length]!, allocated: 1 };
  const home = user.default_shipping_address;
  const isFetched = method.method_type === 'pickup';
  // Line ids are the order id and a place of at least two digits: the second line of 5001 is
  // 500101. `linesOf` relies on this format for `replaces`.
  const lines = linesOf(placed, store, id).map((line, place) => ({
    ...line,
    id: `${id}${String(place).padStart(2, '0')}`,
    order: id,
    is_discounted: !!placed.voucher,
    created,
  }));
  // `more` comes last and replaces whole values: an `extra_data` given there drops the computed
  // savings, so it has to bring its own.
  const order: Row = {
    id,
    order_num,
    remote_id: `G-${id}`,
    status,
    step: step ? stepId(step) : null,
    user: userId,
    user_email: user.email,
    warehouse: store,
    shipping_address: isFetched ? find(STORE_SEED, 'Warehouse', store)!.address : home,
    billing_address: home,
    shipping_method: method.id,
    shipping_m_id: method.id,
    shipping_method_extra_data: {},
    shipping_price: Number(method.fixed_price ?? 7.9),
    booking_slot: slot.id,
    payment_method: payment,
    payment_m_id: payment,
    payment_method_extra_data: CHOICES[payment] ?? {},
    extra_payment_data: { credit_card_brand: payment === '2' ? 'visa' : '' },
    extra_data: { savings: savedOn(lines) },
    taxes: 0,
    voucher_code: placed.voucher ? 'BEMVINDO' : '',
    // Finished orders stand for those from before orders kept their voucher: they have a fixed discount.
    voucher: placed.voucher && !isPicked(placed) ? WELCOME : undefined,
    customer_note: placed.hadProblems ? 'Se faltar algo, pode trocar por outra marca.' : '',
    collector_assigned: null,
    packer_assigned: null,
    deliveryman_assigned: null,
    origin: '1',
    created,
    updated: created,
    ...more,
  };
  return { placed, order, lines, slot, total: orderTotals(order, lines, isPicked(placed)).total };
}

/**
 * `pending_shipment` stands at index 5 and gives 6. An unknown slug gives 0, which is no step's
 * id.
 */
const stepId = (slug: string) => String(STEPS.findIndex(([one]) => one === slug) + 1);

/**
 * Orders without a step, such as completed, shipped or cancelled ones, count as picked too, unless
 * they still await payment.
 */
const isPicked = ({ step, status }: Placed) =>
  status !== 'awaiting_payment' && step !== 'pending_fulfillment' && step !== 'processing_fulfillment';

function linesOf(placed: Placed, store: string, order: string): Omit<Row, 'id'>[] {
  const sold = (id: number, quantity: number, place: number) => {
    const line = lineFor(String(id), quantity, store);
    if (!isPicked(placed)) return { ...line, customer_notes: placed.notes?.[place] || null };
    // The weight of picked goods differs a little from the ordered one.
    const weighed = Number((Number(line.total_weight) * [1.02, 0.97, 1.04][place % 3]!).toFixed(3));
    // Regular products count pieces, others the weighed amount: a `total_weight` of 0.6 becomes
    // 0.612 on the first line and 0.582 on the second.
    const quantity_fulfilled = line.product_unit_type === 'regular' ? quantity : weighed;
    return { ...line, quantity_fulfilled, collected: 1 };
  };
  const lines: Omit<Row, 'id'>[] = BASKETS[placed.basket]!.map(([id, quantity], place) =>
    sold(id, quantity, place),
  );
  // Needs a basket of at least two lines. The first is cancelled, the second replaced by a new
  // line, and `gone` overrides the `collected: 1` set by `sold`.
  if (placed.hadProblems) {
    const gone = { collected: 0, quantity_fulfilled: 0, not_found: 1, collector_notes: 'Acabou na loja' };
    Object.assign(lines[0]!, gone, { cancelled: 1 });
    Object.assign(lines[1]!, gone, { replaced: 1 });
    lines.push({ ...sold(RED_ONIONS, 4, 1), replaces: `${order}01` });
  }
  // Added last, so that the product lines keep their places and thus their ids.
  if (placed.voucher) lines.push(discountLineOf('10% de boas-vindas', -8.5));
  return lines;
}

const RED_ONIONS = 127;

function lineFor(id: string, quantity: number, store: string) {
  const product = find(STORE_SEED, 'Product', id)!;
  // Inventory ids join product and store: product 101 in store 1 is 1011. Without such a row the
  // prices come from the product itself.
  const prices = pricesOf(product, find(STORE_SEED, 'Inventory', `${id}${store}`) ?? product);
  const categories = (product.categories as string[]).map((one) => find(STORE_SEED, 'ProductCategory', one)!);
  return orderLineOf(product, prices, quantity, categories);
}

/**
 * Counts ordered amounts, not picked ones: 3 pieces at 8 instead of 10 save 6. Lines without a
 * product are left out.
 */
const savedOn = (lines: Row[]): number =>
  cents(
    lines
      .filter(({ product }) => product)
      .reduce((total, line) => {
        const units = line.product_unit_type === 'regular' ? line.quantity : line.total_weight;
        return total + (Number(line.unit_base_price) - Number(line.unit_price)) * Number(units);
      }, 0),
  );

/** A card is charged after picking, up to its hold; an order paid at its handover has no charge before. */
function chargesOf({ placed, order, lines, total }: ReturnType<typeof recordsOf>): Row[] {
  const { id, order_num, user, payment_method, status, created, extra_data } = order;
  if (!ONLINE.includes(placed.payment) && !HANDED_OVER.includes(placed.status)) return [];
  const { missing_amount: missing = 0 } = extra_data as { missing_amount?: number };
  // The hold leaves a margin of 20 or a tenth, whichever is more: 150 holds 170, 300 holds 330.
  // With an amount missing, the hold is exactly what could be captured: 120 with 25 missing holds
  // 95.
  const hold = missing ? total - missing : total + Math.max(20, total / 10);
  const isPaid = status !== 'awaiting_payment';
  // Other paid methods are captured at once; a card waits for picking. Cancelled orders count as
  // picked, hence the extra check.
  const isTaken = isPaid && (placed.payment !== CARD || (isPicked(placed) && status !== 'cancelled'));
  const charge = {
    id,
    order: id,
    user,
    payment_method,
    transaction_id: `T${order_num}`,
    class_type: 'charge',
    status: isPaid ? 'success' : 'pending',
    total,
    hold_amount: placed.payment === CARD ? cents(hold) : 0,
    captured_amount: isTaken ? cents(total - missing) : 0,
    refund_amount: { refunded: total, partially_refunded: (lines[0] as Row).total }[String(status)] ?? 0,
    created,
  };
  // The missing amount becomes a second, pending transaction. Its id adds a 1 to the order id, as
  // the first charge already uses the order id itself.
  const rest = {
    ...charge,
    id: `${id}1`,
    status: 'pending',
    total: missing,
    hold_amount: 0,
    captured_amount: 0,
  };
  return missing ? [charge, rest] : [charge];
}

const HISTORY = PLACED.map(recordsOf);
/**
 * Orders waiting for delivery or pickup, and those a packer has taken. Shipped and completed
 * orders have no step and so get no box here.
 */
const BOXED = HISTORY.filter(
  ({ placed: { step }, order }) =>
    step === 'pending_shipment' || step === 'awaiting_pickup' || order.packer_assigned,
);

export const USED_SLOTS = HISTORY.map(({ slot }) => slot);

/**
 * The number of box lines runs from 1 to 4 and starts again: the third boxed order gets regular,
 * frozen and regular, with codes 001 to 003.
 */
export const HISTORY_RECORDS: Seed = {
  OrderStep: STEPS.map(([slug, label, parent_status], at) => ({
    id: String(at + 1),
    slug,
    label,
    parent_status,
    is_default: at === 0,
    is_system: true,
    visible_on_front: false,
  })),
  Order: HISTORY.map(({ order }) => order),
  OrderLine: HISTORY.flatMap(({ lines }) => lines),
  Transaction: HISTORY.flatMap(chargesOf),
  Box: BOXED.map(({ order: { id, order_num, packer_assigned } }) => ({
    id,
    order: id,
    user: packer_assigned ?? '6',
    code: order_num,
  })),
  BoxLine: BOXED.flatMap(({ order }, at) =>
    ['regular', 'frozen', 'regular', 'fragile'].slice(0, 1 + (at % 4)).map((type, place) => ({
      id: `${order.id}${place}`,
      box_list: order.id,
      type,
      code: String(place + 1).padStart(3, '0'),
    })),
  ),
};
