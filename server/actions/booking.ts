import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { hasPlace, isInTime, makeSlots, placesHeld } from '../slots.ts';
import { idsIn } from '../values.ts';

const MINUTES_HELD = 10;

/** The times at which orders arrive or are fetched. */
export const BOOKING: Extension = {
  actions: {
    'GET store/booking-slot': (call) => {
      const { world } = call;
      // The app asks for the first slots of a method.
      const begun = new Set(world.all('BookingSlot').flatMap((slot) => idsIn(slot.shipping_methods)));
      makeSlots(
        world.all('ShippingMethod').filter(({ id }) => begun.has(id)),
        world,
      );
      return call.list('BookingSlot');
    },

    'POST store/booking-slot/create_all_booking_slots': (call) => {
      makeSlots(call.world.all('ShippingMethod'), call.world);
      return call.plain({ data: {} });
    },
  },
  types: {
    BookingSlot: {
      order: ['day', 'time_start'],
      // Deleted slots: without their records, the booking rules would make them anew, and their orders have no time.
      unlisted: (slot) => slot.closed === true,
      removed: (slot, { world }) => {
        world.add('BookingSlot', { ...slot, max_allowed: 0, closed: true });
      },
      computed: {
        in_checkout: (slot, { world, user }) => placesHeld(slot, user?.id, world),
        is_available: (slot, { world, user }) => hasPlace(slot, user?.id, world) && isInTime(slot),
      },
    },
  },
};

/** Reserves a slot for the cart that is being saved, or frees the former one. */
export function reserve(values: Values, before: Entry | undefined, call: Call): void {
  const former = before?.booking_slot ?? null;
  const method = values.shipping_method ?? before?.shipping_method;
  // Each shipping method has slots of its own.
  if (former && before?.shipping_method !== method && (values.booking_slot ?? former) === former)
    values.booking_slot = null;
  if (!('booking_slot' in values)) return;

  // A save of the whole cart includes its slot; only a save of the slot alone renews the deadline.
  if (values.booking_slot === former && Object.keys(values).length > 1) return;
  const slot = call.world.get('BookingSlot', values.booking_slot);
  if (slot) refuseUnlessFree(slot, method, before, call);
  values.booking_deadline = slot ? deadline(call.world) : null;
}

function refuseUnlessFree(slot: Entry, method: unknown, cart: Entry | undefined, call: Call): void {
  if (!(slot.shipping_methods as unknown[]).includes(method))
    throw invalid('Esse horário é de outro método de envio. Escolha um novo horário.');
  if (!hasPlace(slot, cart?.user ?? call.user?.id, call.world))
    throw invalid('Esse horário acabou de ser preenchido. Escolha outro horário.');
  if (!isInTime(slot)) throw invalid('Não há mais tempo de preparar o pedido para esse horário.');
}

function deadline(world: World): string {
  const minutes = Number(world.settings().booking_minutes ?? MINUTES_HELD);
  return new Date(Date.now() + minutes * 60_000).toISOString();
}

/** Frees the slot of a cart at its deadline, if the customer has not ordered by then. */
export function freeAtDeadline(cart: Entry, world: World): void {
  const end = cart.booking_deadline;
  if (!end) return;
  world.after(Date.parse(String(end)) - Date.now(), cart, () => {
    if (cart.booking_deadline === end)
      world.change('Cart', cart.id, { booking_slot: null, booking_deadline: null });
  });
}
