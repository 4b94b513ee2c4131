const STORAGE_KEY = 'warehouse_id';

/** The id of the store that the customer shops in; nothing before the first choice. */
export const chosenWarehouseId = (): string | null => localStorage.getItem(STORAGE_KEY) || null;
