import { Subject } from 'rxjs';
import { phoneStorage } from './phone-storage';

const STORAGE_KEY = 'warehouse_id';

/** This tab's store after another tab has changed the stored id; undefined while the stored id applies here too. */
let keptId: string | null | undefined;
const choicesElsewhere = new Subject<string>();

/** The ids of stores that are chosen in other tabs of the browser. */
export const warehouseChosenElsewhere = choicesElsewhere.asObservable();

addEventListener('storage', ({ key, oldValue, newValue }) => {
  if (key !== STORAGE_KEY) return;
  if (keptId === undefined) keptId = oldValue;
  // An entry emptied in another tab, as by a staff screen, leaves this tab's store as it is.
  if (newValue) choicesElsewhere.next(newValue);
});

/** The id of the store that the customer shops in; nothing before the first choice. */
export const chosenWarehouseId = (): string | null =>
  (keptId === undefined ? phoneStorage.get(STORAGE_KEY) : keptId) || null;

/** Keeps the choice over restarts; null means that no store is chosen. */
export function rememberWarehouse(id: string | null): void {
  keptId = undefined;
  if (id) phoneStorage.set(STORAGE_KEY, id);
  else phoneStorage.remove(STORAGE_KEY);
}
