import { computed, effect, inject, untracked } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderModel } from '@qov/plugins/store';
import { firstValueFrom } from 'rxjs';
import { Dialogs } from '../../../kit';

/** A cancelled order keeps its step and its staff, who have nothing left to do for it. */
export const isCancelled = (order?: OrderModel | null) => order?.status === 'cancelled';

/** The message for staff who have a cancelled order open. */
export const CANCELLED = 'Esse pedido foi cancelado.';

/**
 * For a page on which staff work on an order: if it was cancelled, tells them so and calls `leave`. The returned
 * function finds out before a step of the work. It resolves to whether the order was cancelled.
 */
export function cancellationCheck(
  order: () => OrderModel | undefined,
  leave: () => Promise<unknown>,
): () => Promise<boolean> {
  const store = inject(BrevaneDataStore);
  const dialogs = inject(Dialogs);
  const isOver = computed(() => isCancelled(order()));
  const end = async () => {
    await dialogs.tell('Atenção', CANCELLED);
    await leave();
  };
  effect(() => {
    if (isOver()) untracked(() => void end());
  });
  return async () => {
    const shown = order()!;
    const now = await firstValueFrom(store.findRecord(OrderModel, shown.id, { fields: 'id,status' }));
    if (isCancelled(now)) shown.takeOver(now, ['status']);
    return isCancelled(now);
  };
}
