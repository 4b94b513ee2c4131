import type { Row } from '../../world.ts';
import { STORE_SEED } from '../store.ts';

/** One order in short form; `history.ts` makes its records from it. */
export interface Placed {
  user: string;
  basket: number;
  daysAgo: number;
  /** Days from today until the order is expected; by default, it is expected the day after it was placed. */
  due?: number;
  method: string;
  payment: string;
  status: string;
  step?: string;
  more?: Partial<Row>;
  /** One product had run out and one was replaced. */
  hadProblems?: boolean;
  voucher?: boolean;
  /** The customer's notes for the collector, line by line. */
  notes?: string[];
}

/** Products and quantities that people buy together. */
// prettier-ignore
export const BASKETS: [product: number, quantity: number][][] = [
  [[101, 6], [121, 8], [401, 6], [501, 1], [701, 2], [301, 10], [202, 2]],
  [[205, 1], [221, 2], [1501, 1], [631, 6], [1504, 2], [112, 5]],
  [[122, 6], [123, 4], [211, 2], [511, 3], [512, 4], [411, 1]],
  [[801, 1], [811, 4], [821, 1], [901, 1], [911, 3]],
  [[1401, 1], [1411, 6], [422, 2], [103, 3], [1301, 1]],
  [[1001, 2], [1011, 1], [611, 2], [1111, 4], [1124, 2]],
  [[542, 8], [541, 10], [151, 6], [434, 5], [401, 12]],
  // Of every kind: by the gram, by the piece and its weight, by the pack.
  [[101, 6], [109, 2], [401, 3], [205, 1], [701, 2], [106, 1]],
  // A very long order, to test lists.
  STORE_SEED.Product!.slice(0, 150).map(({ id }, at) => [Number(id), 1 + (at % 3)]),
];

const ANA = '2';
const JOAO = '3';
const LUCIA = '9';
const BAKERY = '11';
const MARINA = '16';
const GERALDO = '17';
const HELENA = '18';
const TIAGO = '19';
const NURSERY = '20';

const CAMILA = '12';
const JONAS = '13';
const DIEGO = '7';

/** Ana's finished orders, oldest first. */
const OLDER: Placed[] = Array.from({ length: 21 }, (_, at) => ({
  user: ANA,
  basket: at % 6,
  daysAgo: 8 * (22 - at),
  method: ['11', '13', '12'][at % 3]!,
  payment: ['2', '3', '4', '1'][at % 4]!,
  status: { 4: 'cancelled', 9: 'refunded', 14: 'partially_refunded' }[at] ?? 'completed',
  hadProblems: at === 20,
  voucher: at === 18,
}));

const TO_PICK = { status: 'awaiting_fulfillment', step: 'pending_fulfillment' };
const IN_PICKING = { status: 'awaiting_fulfillment', step: 'processing_fulfillment' };
const TO_PACK = { status: 'awaiting_fulfillment', step: 'packing_fulfillment' };
const TO_DRIVE = { status: 'awaiting_shipment', step: 'pending_shipment' };
const AT_COUNTER = { status: 'awaiting_pickup', step: 'awaiting_pickup' };

/** Ids and order numbers count up along this list. Tests name orders by id, so new ones go at the end. */
// prettier-ignore
export const PLACED: Placed[] = [
  ...OLDER,
  { user: ANA, basket: 3, daysAgo: 1, method: '11', payment: '2', status: 'shipped' },

  { user: BAKERY, basket: 6, daysAgo: 1, method: '11', payment: '2', ...TO_DRIVE },
  { user: BAKERY, basket: 3, daysAgo: 1, method: '11', payment: '3', ...TO_DRIVE },
  { user: ANA, basket: 2, daysAgo: 1, method: '11', payment: '4', ...TO_DRIVE },
  { user: LUCIA, basket: 4, daysAgo: 1, method: '21', payment: '3', ...TO_DRIVE },

  { user: JOAO, basket: 5, daysAgo: 1, method: '13', payment: '5', ...AT_COUNTER },
  { user: ANA, basket: 1, daysAgo: 1, method: '13', payment: '2', ...AT_COUNTER },
  // The picked goods cost more than the hold on the card.
  { user: LUCIA, basket: 0, daysAgo: 1, method: '23', payment: '2', ...AT_COUNTER, more: { extra_data: { savings: 0, missing_amount: 25 } } },

  { user: BAKERY, basket: 0, daysAgo: 1, method: '11', payment: '4', ...TO_PACK },
  { user: ANA, basket: 5, daysAgo: 0, method: '13', payment: '3', ...TO_PACK },
  { user: LUCIA, basket: 2, daysAgo: 0, method: '21', payment: '2', ...TO_PACK },

  // Assigned to the manager, so that the collector Carlos has no order yet and can take one.
  { user: ANA, basket: 0, daysAgo: 0, method: '11', payment: '2', ...IN_PICKING, more: { collector_assigned: '1' } },

  { user: BAKERY, basket: 6, daysAgo: 0, method: '11', payment: '3', ...TO_PICK },
  { user: JOAO, basket: 1, daysAgo: 0, method: '13', payment: '5', ...TO_PICK, more: { remote_id: null } },
  { user: LUCIA, basket: 3, daysAgo: 0, method: '21', payment: '4', ...TO_PICK },
  { user: ANA, basket: 4, daysAgo: 0, method: '12', payment: '4', ...TO_PICK, more: { booking_slot: null } },
  { user: BAKERY, basket: 5, daysAgo: 0, method: '13', payment: '2', ...TO_PICK },

  { user: ANA, basket: 2, daysAgo: 0, method: '11', payment: '1', status: 'awaiting_payment' },

  { user: MARINA, basket: 7, daysAgo: 0, due: 0, method: '11', payment: '4', ...TO_PICK, voucher: true, notes: ['Bem firmes, por favor.', 'Um maduro e um para a semana.', '', 'Em pedaços para churrasco.'] },
  { user: GERALDO, basket: 1, daysAgo: 0, due: 0, method: '13', payment: '5', ...TO_PICK },
  { user: NURSERY, basket: 8, daysAgo: 0, due: 2, method: '11', payment: '2', ...TO_PICK },
  { user: HELENA, basket: 2, daysAgo: 0, due: 6, method: '11', payment: '4', ...TO_PICK },
  { user: TIAGO, basket: 0, daysAgo: 0, due: 1, method: '11', payment: '3', ...TO_PICK, more: { collector_assigned: CAMILA } },
  { user: HELENA, basket: 4, daysAgo: 0, due: 0, method: '13', payment: '2', ...IN_PICKING, more: { collector_assigned: CAMILA } },

  { user: GERALDO, basket: 7, daysAgo: 1, method: '11', payment: '3', ...TO_PACK, hadProblems: true },
  { user: TIAGO, basket: 3, daysAgo: 1, method: '11', payment: '2', ...TO_PACK, more: { packer_assigned: JONAS } },

  { user: MARINA, basket: 1, daysAgo: 1, method: '11', payment: '1', ...TO_DRIVE, more: { deliveryman_assigned: DIEGO } },
  { user: HELENA, basket: 5, daysAgo: 1, method: '11', payment: '6', ...TO_DRIVE },
  { user: GERALDO, basket: 0, daysAgo: 1, method: '11', payment: '3', ...TO_DRIVE, more: { booking_slot: null } },
  { user: TIAGO, basket: 2, daysAgo: 1, method: '11', payment: '2', ...TO_DRIVE, more: { shipping_address: null } },
  { user: MARINA, basket: 4, daysAgo: 1, method: '13', payment: '2', ...AT_COUNTER },
];
