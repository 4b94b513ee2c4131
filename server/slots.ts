import { idsIn } from './values.ts';
import type { Entry, Row, World } from './world.ts';

const DAY_MS = 24 * 60 * 60 * 1000;

/** The shop's calendar day, wherever the server runs. */
export const shopDay = (daysAhead = 0): string =>
  new Date(Date.now() + daysAhead * DAY_MS).toLocaleDateString('sv-SE', { timeZone: 'America/Sao_Paulo' });

/** The offset is fixed: Brazil has had no daylight saving time since 2019. */
const startOf = (slot: Entry) => Date.parse(`${slot.day}T${slot.time_start}-03:00`);

/**
 * The slots that the booking rules of a method make on one day. The id follows from method, day and start, so that
 * `makeSlots` finds those that exist already.
 */
export function slotsOn(day: string, method: Entry, rules: readonly Entry[]): Row[] {
  // Booking rules count weekdays from Monday, which is 0.
  const weekday = (new Date(`${day}T12:00:00Z`).getUTCDay() + 6) % 7;
  return rules
    .filter(({ weekdays }) => [weekdays ?? []].flat().map(Number).includes(weekday))
    .flatMap((rule) => {
      const length = Number(rule.interval) || 60;
      const last = minutes(rule.time_end) - length;
      const starts = [];
      for (let start = minutes(rule.time_start); start <= last; start += length) starts.push(start);
      return starts.map((start) => ({
        id: `${method.id}${day.slice(2)}${clock(start).slice(0, 5)}`.replace(/\D/g, ''),
        day,
        time_start: clock(start),
        time_end: clock(start + length),
        safe_time: Number(rule.safe_time),
        max_allowed: Number(rule.max_per_slot),
        allocated: 0,
        warehouse_id: (method.warehouse as string[])[0],
        shipping_methods: [method.id],
      }));
    });
}

function minutes(time: unknown): number {
  const [hours, rest] = String(time).split(':').map(Number);
  return hours! * 60 + rest!;
}

const clock = (time: number) =>
  [Math.floor(time / 60), time % 60, 0].map((part) => String(part).padStart(2, '0')).join(':');

/**
 * Lets the slots of these methods follow the booking rules from today on: adds the missing ones, and gives the others
 * the places of their rule and its time for preparation. A slot that no rule makes any more keeps its orders, and takes
 * no others; nor does one that the shop has closed.
 */
export function makeSlots(methods: readonly Entry[], world: World): void {
  const today = shopDay();
  const coming = world.all('BookingSlot').filter(({ day }) => String(day) >= today);
  for (const method of methods) {
    if (!method.enabled) continue;
    const rules = world.with('BookingRules', 'storecarriermanual', method.id);
    const days = Array.from({ length: Number(method.days_ahead) + 1 }, (_, ahead) => shopDay(ahead));
    const slots = new Map(days.flatMap((day) => slotsOn(day, method, rules)).map((slot) => [slot.id, slot]));
    for (const slot of coming) {
      if (!idsIn(slot.shipping_methods).includes(method.id)) continue;
      const { max_allowed, safe_time } = slots.get(slot.id) ?? { ...slot, max_allowed: 0 };
      if (!slot.closed) world.change('BookingSlot', slot.id, { max_allowed, safe_time });
      slots.delete(slot.id);
    }
    for (const slot of slots.values()) world.add('BookingSlot', slot);
  }
}

/** How many other customers have reserved a place while they check out: one each, however many carts they have. */
export function placesHeld(slot: Entry, user: unknown, world: World): number {
  const customers = world.with('Cart', 'booking_slot', slot.id).map((cart) => cart.user);
  return new Set(customers.filter((customer) => customer !== user)).size;
}

export const isFull = ({ allocated, max_allowed }: Entry): boolean =>
  Number(allocated) >= Number(max_allowed);

export const hasPlace = (slot: Entry, user: unknown, world: World): boolean =>
  Number(slot.allocated) + placesHeld(slot, user, world) < Number(slot.max_allowed) &&
  startOf(slot) > Date.now();

/** Whether there is still time to prepare the order. */
export const isInTime = (slot: Entry): boolean =>
  startOf(slot) >= Date.now() + Number(slot.safe_time ?? 0) * 60_000;
