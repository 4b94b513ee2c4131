import { phoneStorage } from '@qov/core/data';
import { filter, fromEvent, map } from 'rxjs';

/** Where the phone keeps the token of the current cart. */
const KEY = '_shoppingCart';

export function keepToken(token?: string): void {
  if (token) phoneStorage.set(KEY, JSON.stringify({ token }));
}

export const dropToken = () => phoneStorage.remove(KEY);

export function storedToken(): string | undefined {
  try {
    const { token } = JSON.parse(phoneStorage.get(KEY) ?? '{}') as { token?: unknown };
    return typeof token === 'string' && token ? token : undefined;
  } catch {
    return undefined;
  }
}

/** The tokens of carts that become current in other tabs of the browser. */
export const tokenStoredElsewhere = fromEvent<StorageEvent>(window, 'storage').pipe(
  filter(({ key }) => key === KEY),
  map(storedToken),
  filter((token) => token !== undefined),
);
