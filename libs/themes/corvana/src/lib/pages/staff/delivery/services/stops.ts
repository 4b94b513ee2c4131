import type { DeliveryLineModel, OrderModel } from '@qov/plugins/store';

type Stop = Pick<DeliveryLineModel, 'order' | 'position' | 'status'>;

export const isOver = ({ status }: Stop) => status === 'complete' || status === 'problem';

/** Whether every stop has a position in the route. Several stops that all have position 0 are not arranged yet. */
export function isArranged(stops: readonly Stop[]): boolean {
  if (stops.length > 1 && stops.every(({ position }) => position === 0)) return false;
  return stops.length > 0 && stops.every(({ position }) => typeof position === 'number');
}

/** The stops sorted by their position in the route, once they are arranged. */
export const inRouteOrder = <T extends Stop>(stops: readonly T[]): T[] =>
  isArranged(stops) ? [...stops].sort((one, other) => one.position! - other.position!) : [...stops];

export const stopOf = <T extends Stop>(stops: readonly T[], order?: OrderModel | null): T | undefined =>
  order ? stops.find((stop) => stop.order?.id === order.id) : undefined;

export type Dot = 'dot-white' | 'dot-yellow' | 'dot-green' | 'dot-red';

/** The CSS class of the dot that shows the state of an order: its colour tells the status of the stop. */
export function dotOf(stop?: Stop): Dot {
  if (!stop) return 'dot-white';
  if (stop.status === 'problem') return 'dot-red';
  return stop.status === 'complete' ? 'dot-green' : 'dot-yellow';
}
