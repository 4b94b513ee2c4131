/*
 * Keeps the cart's token in one stored entry and reads that entry again when another tab changes
 * it.
 */
import { LASTING_ENTRIES, storedEntry } from '@qov/core/data';
import { filter, fromEvent, map } from 'rxjs';

const entry = storedEntry<{ token?: unknown }>(LASTING_ENTRIES.cart);

export function keepToken(token?: string): void {
  // Without a token, the one stored before stays.
  if (token) entry.set({ token });
}

export const dropToken = entry.remove;

export function storedToken(): string | undefined {
  const { token } = entry.get() ?? {};
  // Undefined for a missing, empty or non-string token, which also keeps `tokenStoredElsewhere`
  // silent when another tab removes the entry.
  return typeof token === 'string' && token ? token : undefined;
}

/** The tokens of carts that become current in other tabs of the browser. */
export const tokenStoredElsewhere = fromEvent<StorageEvent>(window, 'storage').pipe(
  filter(({ key }) => key === LASTING_ENTRIES.cart),
  map(storedToken),
  filter((token) => token !== undefined),
);
