/*
 * Confirms a pickup: records who fetched the order, then completes it through `handOver`, which
 * also collects what is still due.
 */
import type { Extension } from '../extension.ts';
import { invalid } from '../refusal.ts';
import { refuseCancelled } from '../staff-work.ts';
import { handOver } from './orders.ts';

/** Orders that customers fetch at the counter. */
export const PICKUPS: Extension = {
  actions: {
    'POST store/pickup/:order/confirmation': (call) => {
      const order = call.find('Order', call.params.order);
      refuseCancelled(order);
      // `handOver` changes the status to `completed`, so a repeated confirmation stops here,
      // before a second pickup is saved.
      if (order.status !== 'awaiting_pickup') throw invalid('Esse pedido não está aguardando retirada.');
      const { recipient_taxvat = '', notes = '' } = call.sent('Pickup');
      const pickup = call.save('Pickup', {
        order: order.id,
        user: call.user!.id,
        recipient_taxvat,
        notes,
        pickup_time: new Date().toISOString(),
      });
      handOver(order, call);
      // `handOver` leaves the step alone, so it is cleared here.
      call.world.change('Order', order.id, { step: null });
      return call.one('Pickup', pickup, 201);
    },
  },
};
