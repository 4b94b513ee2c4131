import type { BrevaneDataStore } from '@qov/core/services';
import { OrderLineModel } from '@qov/plugins/store';
import { firstValueFrom } from 'rxjs';

const MARKS = ['quantity_fulfilled', 'collected', 'cancelled', 'replaced', 'not_found'] as const;

export type LineMarks = Partial<Pick<OrderLineModel, (typeof MARKS)[number] | 'collector_notes'>>;

/** Another product has come in the place of a line. */
export const REPLACED: LineMarks = { replaced: 1, collected: 0, quantity_fulfilled: 0 };

/**
 * Saves what has become of a line. The line itself follows once the server holds it: until then, and when
 * the save fails, nobody sees it as picked or gone.
 */
export async function saveMarks(
  store: BrevaneDataStore,
  line: OrderLineModel,
  marks: LineMarks,
): Promise<void> {
  const change = store.createRecord(OrderLineModel, { id: line.id, ...marks });
  line.takeOver(await firstValueFrom(change.save()), MARKS);
}
