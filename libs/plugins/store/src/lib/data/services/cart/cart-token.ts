/** Where the phone keeps the token of the current cart. */
const KEY = '_shoppingCart';

export function keepToken(token?: string): void {
  if (token) localStorage.setItem(KEY, JSON.stringify({ token }));
}

export const dropToken = () => localStorage.removeItem(KEY);

export function storedToken(): string | undefined {
  try {
    const { token } = JSON.parse(localStorage.getItem(KEY) ?? '{}') as { token?: unknown };
    return typeof token === 'string' && token ? token : undefined;
  } catch {
    return undefined;
  }
}
