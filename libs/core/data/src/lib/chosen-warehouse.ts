const STORAGE_KEY = 'warehouse_id';

/** The id of the store that the customer shops in; nothing before the first choice. */
export const chosenWarehouseId = (): string | null => localStorage.getItem(STORAGE_KEY) || null;

/** Keeps the choice over restarts; with null the phone shops in no store. */
export function rememberWarehouse(id: string | null): void {
  if (id) localStorage.setItem(STORAGE_KEY, id);
  else localStorage.removeItem(STORAGE_KEY);
}
