import { shopDay, slotsOn } from '../../slots.ts';
import type { Row, Seed } from '../../world.ts';

/** A range of postal codes that a method delivers to, with a price if the method has no fixed one. */
type Reach = [from: string, to: string, price?: number, upToKilograms?: number];

interface Method {
  id: string;
  store: string;
  name: string;
  text: string;
  pickup?: boolean;
  /** The fixed price; without one, the price depends on postal code and weight. */
  price?: number;
  reach?: Reach[];
  least?: number;
  heaviest?: number;
  /** The hours from Monday to Saturday, the hours on Sundays, and the length of a slot in minutes. */
  hours: [weekdays: string, sundays: string, minutes: number];
  safeTime: number;
  places: number;
  days: number;
}

const SAO_PAULO: Reach[] = [
  ['01000000', '06299999'],
  ['07000000', '07399999'],
  ['08000000', '08499999'],
  ['09000000', '09299999'],
  ['09600000', '09899999'],
];

const AT_THE_COUNTER = {
  name: 'Retirada na loja',
  text: 'Seu pedido separado e pronto no balcão.',
  pickup: true,
  price: 0,
  hours: ['09-21', '09-15', 180] as Method['hours'],
  safeTime: 60,
  places: 15,
  days: 6,
};

const AT_HOME = {
  name: 'Entrega agendada',
  text: 'Em casa, no horário que você escolher.',
  least: 30,
  hours: ['08-20', '08-14', 120] as Method['hours'],
  safeTime: 120,
  places: 8,
  days: 6,
};

const METHODS: Method[] = [
  { ...AT_HOME, id: '11', store: '1', price: 9.9, reach: SAO_PAULO },
  {
    id: '12',
    store: '1',
    name: 'Entrega expressa',
    text: 'Na sua porta em até duas horas, para compras de até 25 kg na Zona Sul.',
    price: 16.9,
    reach: [['04000000', '04999999']],
    least: 80,
    heaviest: 25,
    hours: ['09-21', '09-14', 60],
    safeTime: 30,
    places: 4,
    days: 1,
  },
  { ...AT_THE_COUNTER, id: '13', store: '1' },
  {
    ...AT_HOME,
    id: '21',
    store: '2',
    reach: [
      ['13000000', '13049999', 7.9, 20],
      ['13000000', '13049999', 14.9],
      ['13050000', '13139999', 12.9, 20],
      ['13050000', '13139999', 19.9],
    ],
  },
  { ...AT_THE_COUNTER, id: '23', store: '2' },
  { ...AT_HOME, id: '31', store: '3', price: 8.9, reach: [['11000000', '11099999']] },
  { ...AT_THE_COUNTER, id: '33', store: '3', hours: ['09-21', '08-14', 180] },
];

/** A pickup method that starts without slots, so that the app has to have them created. */
const WITHOUT_SLOTS = '33';

export const SHIPPING_METHODS: Row[] = METHODS.map((method) => ({
  id: method.id,
  subtype: 'StoreCarrierManual',
  enabled: true,
  name: method.name,
  slug: `${method.pickup ? 'retirada' : 'entrega'}-${method.id}`,
  description: method.text,
  method_type: method.pickup ? 'pickup' : 'delivery',
  days_ahead: method.days,
  fixed_price: method.price ?? null,
  minimum_order_price: method.least ?? 0,
  maximum_order_price: null,
  minimum_items_quantity: 0,
  maximum_items_quantity: null,
  minimum_order_weight: 0,
  maximum_order_weight: method.heaviest ?? null,
  warehouse: [method.store],
}));

const WEEKDAYS = [0, 1, 2, 3, 4, 5];
const SUNDAY = [6];

const BOOKING_RULES: Row[] = METHODS.flatMap(
  ({ id, hours: [weekdays, sundays, interval], safeTime, places }) =>
    [
      { hours: weekdays, weekdays: WEEKDAYS },
      { hours: sundays, weekdays: SUNDAY },
    ].map((rule, at) => ({
      id: `${id}${at}`,
      time_start: `${rule.hours.slice(0, 2)}:00:00`,
      time_end: `${rule.hours.slice(3)}:00:00`,
      interval,
      safe_time: safeTime,
      max_per_slot: String(places),
      weekdays: rule.weekdays,
      shipping_method: null,
      storecarriermanual: id,
    })),
);

/** The slots of a shipping method on the day that is `ahead` days from today. */
export function slotsFor(methodId: string, ahead: number): Row[] {
  const method = SHIPPING_METHODS.find(({ id }) => id === methodId)!;
  const rules = BOOKING_RULES.filter(({ storecarriermanual }) => storecarriermanual === methodId);
  return slotsOn(shopDay(ahead), method, rules);
}

/** The slots of the next days: every fifth is full, the others have places left. */
const UPCOMING: Row[] = METHODS.filter(({ id }) => id !== WITHOUT_SLOTS).flatMap(({ id, days, places }) =>
  Array.from({ length: days + 1 }, (_, ahead) => slotsFor(id, ahead))
    .flat()
    .map((slot, at) => ({ ...slot, allocated: at % 5 === 2 ? places : at % 3 })),
);

/** `used` are the slots of the orders placed so far. */
export const shippingRecords = (used: Row[]): Seed => ({
  ShippingMethod: SHIPPING_METHODS,
  StorePostalCodeRange: METHODS.flatMap(({ id, reach = [] }) =>
    reach.map(([from, to, price = 0, upTo], at) => ({
      id: `${id}${at}`,
      postal_code_start: from,
      postal_code_end: to,
      weight_start: null,
      weight_end: upTo ? String(upTo * 1000) : null,
      price: price.toFixed(2),
      shippingmethod: null,
      storecarriermanual: id,
    })),
  ),
  BookingRules: BOOKING_RULES,
  // An upcoming slot may have orders already.
  BookingSlot: [...new Map([...UPCOMING, ...used].map((slot) => [slot.id, slot])).values()],
});
