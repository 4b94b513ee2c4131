import type { Call, Entry, World } from './extension.ts';
import { isPaidByWeight } from './order-lines.ts';
import { isPicked, stepId } from './order-steps.ts';
import { forbidden, invalid } from './refusal.ts';
import type { Values } from './values.ts';

/**
 * Staff work, by the order's field for the assigned person. `choice` is the setting that lets staff assign themselves
 * to an order.
 */
const WORK = {
  collector_assigned: {
    group: 'collector',
    choice: 'allow_pick_collect',
    taken: 'Esse pedido já possui um separador.',
  },
  packer_assigned: {
    group: 'packer',
    choice: 'allow_pick_packing',
    taken: 'Esse pedido já possui um empacotador.',
  },
} as const;

type Work = keyof typeof WORK;

/** The staff work that moves an order to a step, by the step's slug. */
const STEPS: Record<string, Work> = {
  processing_fulfillment: 'collector_assigned',
  finished_fulfillment: 'collector_assigned',
  fulfillment_completed: 'packer_assigned',
};

const isWork = (field: string | undefined): field is Work => !!field && Object.hasOwn(WORK, field);

/** Refuses changes to an order that are the job of another staff group or of the person already assigned. */
export function refuseOthers(values: Values, order: Entry, call: Call): void {
  if (call.superuser) return;
  const step = call.world.get('OrderStep', values.step);
  for (const field of Object.keys(values)) {
    if (values[field] === order[field]) continue;
    const work = field === 'step' ? STEPS[String(step?.slug)] : field;
    if (!isWork(work) || !call.groups.has(WORK[work].group)) throw forbidden();
    if (field === 'step' && work === 'packer_assigned' && !isPicked(order, call.world))
      throw forbidden('A separação desse pedido ainda não terminou.');
    refuseSecond(work, order, call);
    if (step?.slug === 'finished_fulfillment') refuseOpenLines(order, call.world);
    if (!isWork(field) || !values[field]) continue;
    refuseCancelled(order);
    // Only superusers assign orders to others.
    if (values[field] !== call.user?.id) throw forbidden();
  }
}

/** Where collectors may change orders, they settle every line before they finish. */
function refuseOpenLines(order: Entry, world: World): void {
  const isOpen = ({ product, collected, replaced, cancelled }: Entry) =>
    product && !collected && !replaced && !cancelled;
  if (world.settings().allow_order_changes && world.with('OrderLine', 'order', order.id).some(isOpen))
    throw invalid('Alguns itens não foram coletados, substituídos ou cancelados.');
}

/**
 * Refuses staff if the order is assigned to somebody else: two people on one order would undo each other's work. An
 * order without an assigned person is open to them only if the setting `choice` is on.
 */
export function refuseSecond(work: Work, order: Entry | undefined, call: Call): void {
  if (!order || call.superuser) return;
  const { choice, taken } = WORK[work];
  const first = order[work];
  if (first && first !== call.user?.id) throw forbidden(taken);
  if (!first && !call.world.settings()[choice])
    throw forbidden('Ação não autorizada, aguarde seu supervisor designar um pedido para você.');
}

/** Takes a deleted collector or packer off their orders, so that a colleague can take them over. */
export function freeOrders(user: string, world: World): void {
  const [waiting, begun] = [stepId('pending_fulfillment', world), stepId('processing_fulfillment', world)];
  for (const work of Object.keys(WORK) as Work[])
    for (const { id, status, step } of world.with('Order', work, user))
      world.change('Order', id, {
        [work]: null,
        step: status === 'cancelled' ? null : step === begun ? waiting : step,
      });
}

/** Goods of a cancelled order go back to the shelves: nobody begins new work on it. */
export function refuseCancelled(order: Entry | undefined): void {
  if (order?.status === 'cancelled') throw invalid('Esse pedido foi cancelado.');
}

/** Refuses a collector's changes to what was ordered, unless the settings allow them. A new line has no `line`. */
export function refuseDeviation(values: Values, line: Entry | undefined, call: Call): void {
  if (call.superuser || call.world.settings().allow_order_changes) return;
  if (!line || values.cancelled || values.replaced || isOtherAmount(values, line))
    throw forbidden('Ação não autorizada.');
}

/**
 * Whether more was picked than ordered, or less once the line is marked as collected. Weighed goods always differ a
 * little and don't count.
 */
function isOtherAmount(values: Values, line: Entry): boolean {
  if (isPaidByWeight(line) || line.replaces) return false;
  const [ordered, saved] = [Number(line.quantity), Number(line.quantity_fulfilled)];
  const picked = Number(values.quantity_fulfilled ?? saved);
  return picked > Math.max(ordered, saved) || (!!values.collected && picked < ordered);
}
