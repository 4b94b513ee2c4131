import type { Entry, World } from './world.ts';

/** The position of a step in an order's way through the store; -1 for an unknown step. */
const placeOf = (step: unknown, world: World) => world.all('OrderStep').findIndex(({ id }) => id === step);

export const stepId = (slug: string, world: World): string => world.with('OrderStep', 'slug', slug)[0]!.id;

/** Statuses of orders that have left the store; such orders may have no step. */
const LEFT_STORE = ['partially_shipped', 'shipped', 'completed', 'refunded', 'partially_refunded'];

/** Whether the collector has finished picking an order. */
export function isPicked({ step, status }: Entry, world: World): boolean {
  if (!step) return LEFT_STORE.includes(String(status));
  return placeOf(step, world) >= placeOf(stepId('finished_fulfillment', world), world);
}

/** Whether an order is already beyond a step. */
export function hasPassed(step: unknown, order: Entry, world: World): boolean {
  if (!order.step) return order.status === 'cancelled' || LEFT_STORE.includes(String(order.status));
  return placeOf(step, world) < placeOf(order.step, world);
}
