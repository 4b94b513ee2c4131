import type { BrevaneDataStore } from '@qov/core/services';
import { OrderLineModel } from '@qov/plugins/store';
import { firstValueFrom } from 'rxjs';

const MARKS = ['quantity_fulfilled', 'collected', 'cancelled', 'replaced', 'not_found'] as const;

export type LineMarks = Partial<Pick<OrderLineModel, (typeof MARKS)[number] | 'collector_notes'>>;

/** The marks of a line whose product was replaced by another. */
export const REPLACED: LineMarks = { replaced: 1, collected: 0, quantity_fulfilled: 0 };

/**
 * Saves the marks on a copy of the line. The line itself changes only after the save has succeeded, so that
 * the collector never sees it as picked or removed when the server has not stored that.
 */
export async function saveMarks(
  store: BrevaneDataStore,
  line: OrderLineModel,
  marks: LineMarks,
): Promise<void> {
  const change = store.createRecord(OrderLineModel, { id: line.id, ...marks });
  line.takeOver(await firstValueFrom(change.save()), MARKS);
}
