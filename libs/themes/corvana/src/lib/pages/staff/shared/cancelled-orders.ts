import { computed, effect, inject, untracked } from '@angular/core';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { OrderModel } from '@qov/plugins/store';
import { firstValueFrom } from 'rxjs';
import { Dialogs } from '../../../kit';

/** A cancelled order keeps its step and its staff until they have read of it. */
export const isCancelled = (order?: OrderModel | null) => order?.status === 'cancelled';

/** The message for staff who have a cancelled order open. */
export const CANCELLED = 'Esse pedido foi cancelado.';

/** Whether an order was cancelled meanwhile. Its record then says so, too: lists leave it out, and its page closes. */
export async function wasCancelled(order: OrderModel, store: BrevaneDataStore): Promise<boolean> {
  const now = await firstValueFrom(store.findRecord(OrderModel, order.id, { fields: 'id,status' }));
  if (isCancelled(now)) order.takeOver(now, ['status']);
  return isCancelled(now);
}

/** Like `wasCancelled`, for a failed step of the work: whether the server has refused it for that reason. */
export async function isRefusedAsCancelled(
  failure: unknown,
  order: OrderModel | undefined,
  store: BrevaneDataStore,
): Promise<boolean> {
  return !!order && whyFailed(failure).isRefused && wasCancelled(order, store).catch(() => false);
}

/**
 * Takes a cancelled order off the collector or packer, who has just read of it. After a failure it stays among their
 * own orders, and they read of it again.
 */
export async function release(
  order: OrderModel,
  work: 'collector_assigned' | 'packer_assigned',
  user: UserModel | null | undefined,
  dialogs: Dialogs,
): Promise<void> {
  if (!user || order[work]?.id !== user.id) return;
  order[work] = null;
  await dialogs.during('Processando', () => order.save()).catch(console.error);
}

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
  return () => wasCancelled(order()!, store);
}
