import type { Call, Entry, Extension, World } from '../extension.ts';
import { stepId } from '../order-steps.ts';
import { invalid } from '../refusal.ts';
import { refuseCancelled } from '../staff-work.ts';
import { TYPES } from '../types/index.ts';
import { isObject, keepOnly, refuseLong } from '../values.ts';
import { handOver } from './orders.ts';
import { addPhoto } from './uploads.ts';

/** Statuses of runs and stops that are not finished. */
const OPEN = ['draft', 'assigned', 'in_progress'];
const isOpen = ({ status }: Entry) => OPEN.includes(String(status));

/** The drivers' runs and their stops. */
export const DELIVERIES: Extension = {
  actions: {
    // A driver has one run at a time, also when the phone asks twice for a new one.
    'POST store/delivery': (call) => {
      const user = (call.superuser && call.sent('Delivery').user) || call.user!.id;
      const run = call.world.with('Delivery', 'user', user).find(isOpen);
      return call.one(
        'Delivery',
        run ?? call.save('Delivery', { user, status: 'draft', position_index: 0 }),
        201,
      );
    },

    'POST store/delivery/:id/start_deliveries': (call) => {
      const run = call.find('Delivery', call.params.id, 'change');
      if (!['draft', 'assigned'].includes(String(run.status))) throw invalid('Esse itinerário já começou.');
      const { deliveries } = call.sent('Delivery');
      const places = new Map(
        (Array.isArray(deliveries) ? deliveries : [])
          .filter(isObject)
          .map(({ id, position }) => [String(id), Number(position)]),
      );
      const stops = stopsOf(run, call.world);
      if (stops.some(({ id }) => !Number.isInteger(places.get(id))))
        throw invalid('A lista de entregas mudou. Organize o itinerário novamente.');
      for (const { id, order } of stops) {
        const isCancelled = call.world.get('Order', order)?.status === 'cancelled';
        const status = isCancelled ? 'problem' : 'in_progress';
        call.world.change('DeliveryLine', id, { position: places.get(id), status });
        const next = isCancelled ? { step: null } : { status: 'shipped', deliveryman_assigned: run.user };
        call.world.change('Order', String(order), next);
      }
      call.world.change('Delivery', run.id, { status: 'in_progress' });
      closeFailed(run, call.world);
      return call.one('Delivery', run);
    },

    'PATCH store/delivery-line/:id/complete': (call) => {
      const { stop, order } = settle('complete', call);
      handOver(order, call);
      return call.one('DeliveryLine', stop);
    },
    'PATCH store/delivery-line/:id/problem': (call) => {
      const { stop, order } = settle('problem', call);
      takeOff(order, call.world);
      return call.one('DeliveryLine', stop);
    },
  },

  types: {
    Delivery: {
      saving: (values, before, { world }) => {
        if (!before) return;
        keepOnly(values, ['position_index', 'status']);
        // A run starts by the action `start_deliveries`, not by a save.
        if (values.status !== 'complete') delete values.status;
        else if (stopsOf(before, world).some(isOpen)) throw invalid('Ainda há entregas em aberto.');
      },
      saved: (run, { world }) => {
        if (run.status === 'complete') releaseOrders(run, world);
      },
    },
    DeliveryLine: {
      saving: (values, before, { world }) => {
        keepOnly(values, before ? ['notes'] : ['order', 'delivery_list']);
        if (before) return;
        if (world.with('DeliveryLine', 'order', values.order).some(({ status }) => status !== 'problem'))
          throw invalid('Esse pedido já está em um itinerário.');
        if (world.get('Delivery', values.delivery_list)?.status !== 'draft')
          throw invalid('Esse itinerário já começou.');
        const order = world.get('Order', values.order);
        refuseCancelled(order);
        if (order?.step !== stepId('pending_shipment', world))
          throw invalid('Esse pedido não está aguardando entrega.');
        // Without a position until the driver has put the stops in order.
        Object.assign(values, {
          status: 'draft',
          position: null,
          notes: '',
          recipient_taxvat: '',
          images: [],
        });
      },
      removing: (stop) => {
        if (stop.status !== 'draft') throw invalid('Esse itinerário já começou.');
      },
    },
  },
};

const stopsOf = (run: Entry, world: World) => world.with('DeliveryLine', 'delivery_list', run.id);

/** Ends a stop with the driver's notes and photos. */
function settle(status: 'complete' | 'problem', call: Call): { stop: Entry; order: Entry } {
  const { world } = call;
  const stop = call.find('DeliveryLine', call.params.id, 'change');
  if (!isOpen(stop)) throw invalid('Essa entrega já foi tratada.');
  const run = world.get('Delivery', stop.delivery_list)!;
  if (run.status !== 'in_progress') throw invalid('Esse itinerário ainda não começou.');
  const order = world.get('Order', stop.order)!;
  // The driver takes it back to the store, and reports a problem.
  if (status === 'complete') refuseCancelled(order);
  const { notes = '', recipient_taxvat = '', files } = call.sent('DeliveryLine');
  refuseLong({ notes, recipient_taxvat }, TYPES.DeliveryLine.notes);
  const photos = (Array.isArray(files) ? files : []).map((file) => addPhoto(file, call).id);
  const images = [...((stop.images as string[] | undefined) ?? []), ...photos];
  world.change('DeliveryLine', stop.id, { status, notes, recipient_taxvat, images });

  closeFailed(run, world);
  return { stop, order };
}

/** After a failed stop the order can join a new run, unless it was cancelled during this one. */
function takeOff({ id, status }: Entry, world: World): void {
  const next = status === 'cancelled' ? { step: null } : { status: 'awaiting_shipment' };
  world.change('Order', id, { ...next, deliveryman_assigned: null });
}

/** Ends the run of a deleted driver, so that others can deliver its orders. */
export function endRuns(driver: string, world: World): void {
  for (const run of world.with('Delivery', 'user', driver).filter(isOpen)) {
    for (const { id, order } of stopsOf(run, world).filter(isOpen)) {
      world.change('DeliveryLine', id, { status: 'problem' });
      takeOff(world.get('Order', order)!, world);
    }
    world.change('Delivery', run.id, { status: 'complete' });
    releaseOrders(run, world);
  }
}

/**
 * Closes a run once none of its stops is open and at least one has failed. The app closes only runs without failed
 * stops, and a driver with an open run can't start another.
 */
function closeFailed(run: Entry, world: World): void {
  const stops = stopsOf(run, world);
  if (stops.some(isOpen) || !stops.some(({ status }) => status === 'problem')) return;
  world.change('Delivery', run.id, { status: 'complete' });
  releaseOrders(run, world);
}

/** Delivered orders stay in the drivers' list until the run is over. */
function releaseOrders(run: Entry, world: World): void {
  for (const { order, status } of stopsOf(run, world))
    if (status === 'complete') world.change('Order', String(order), { step: null });
}
