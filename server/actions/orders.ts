import type { Call, Entry, Extension, Values, World } from '../extension.ts';
import { orderTotals } from '../order-lines.ts';
import { chargePicked, collectDue } from '../order-payment.ts';
import { hasPassed, isPicked, stepId } from '../order-steps.ts';
import { isPickup } from '../shipping.ts';
import { refuseOthers } from '../staff-work.ts';
import { keepOnly } from '../values.ts';

/** Placed orders: customers follow them, staff moves them from step to step. */
export const ORDERS: Extension = {
  types: {
    Order: {
      // Staff's phones load a list page by page, and must see first what is due first.
      order: ['due'],
      secret: ['due'],
      computed: {
        due: ({ booking_slot }, { world }) => {
          const slot = world.get('BookingSlot', booking_slot);
          return slot && `${slot.day} ${slot.time_start}`;
        },
        ...Object.fromEntries(
          (['subtotal', 'discount', 'discount_amount', 'shipping_price', 'total'] as const).map((name) => [
            name,
            (order: Entry, { world }: Call) => totalsOf(order, world)[name],
          ]),
        ),
        total_lines: countLines(() => true),
        total_lines_fulfillment_done: countLines(({ collected }) => !!collected),
        total_lines_problems: countLines(isProblem),
        total_lines_without_problems: countLines((line) => !isProblem(line)),
        has_problems: (order, { world }) => linesOf(order, world).some(isProblem),
        has_unsolved_problems: (order, { world }) =>
          linesOf(order, world).some((line) => line.not_found && !line.replaced && !line.cancelled),
      },
      // The app sends the whole order; staff may change only these fields.
      saving: (values, before, call) => {
        keepOnly(values, ['step', 'collector_assigned', 'packer_assigned', 'deliveryman_assigned']);
        if (!before) return;
        // A repeated request may arrive after others have moved the order on; it must not move it back.
        if (values.step && hasPassed(values.step, before, call.world)) delete values.step;
        refuseOthers(values, before, call);
        const { step } = values;
        // Without a step, a cancelled order leaves the staff's lists, and its card is not charged.
        if (before.status === 'cancelled') values.step = null;
        else if (step && step !== before.step) Object.assign(values, following(step, before, call.world));
      },
      saved: (order, { world }, before) => {
        if (before && !isPicked(before, world) && isPicked(order, world))
          chargePicked(order, totalsOf(order, world).total, world);
      },
    },
  },
};

const linesOf = (order: Entry, world: World) => world.with('OrderLine', 'order', order.id);

export const totalsOf = (order: Entry, world: World) =>
  orderTotals(order, linesOf(order, world), isPicked(order, world));

function countLines(counts: (line: Entry) => boolean) {
  return (order: Entry, { world }: Call) =>
    linesOf(order, world).filter((line) => line.product && counts(line)).length;
}

function isProblem({ not_found, cancelled }: Entry): boolean {
  return !!not_found || !!cancelled;
}

/** When one team has finished its step, the order goes on to the next team. */
function following(step: unknown, order: Entry, world: World): Values {
  const { slug } = world.get('OrderStep', step)!;
  if (slug === 'finished_fulfillment') return { step: stepId('packing_fulfillment', world) };
  if (slug !== 'fulfillment_completed') return {};
  return isPickup(order, world)
    ? { step: stepId('awaiting_pickup', world), status: 'awaiting_pickup' }
    : { step: stepId('pending_shipment', world), status: 'awaiting_shipment' };
}

/** Completes an order at its handover, where the customer has paid what was still due. */
export function handOver(order: Entry, call: Call): void {
  const { world } = call;
  collectDue(order, totalsOf(order, world).total, call);
  world.change('Order', order.id, { status: 'completed', updated: new Date().toISOString() });
}
