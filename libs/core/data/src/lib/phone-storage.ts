/** Values that the browser refused to write, as with a full storage. They hide the older values that it still holds. */
const unwritten = new Map<string, string>();

// Another tab has written the entry since: its value is the latest one.
addEventListener('storage', ({ key }) => (key === null ? unwritten.clear() : unwritten.delete(key)));

/**
 * The app's way to `localStorage`. What the browser doesn't write lasts until the app ends, so that customers can buy
 * with a full storage too.
 */
export const phoneStorage = {
  get: (key: string): string | null => unwritten.get(key) ?? localStorage.getItem(key),

  set(key: string, value: string): void {
    try {
      localStorage.setItem(key, value);
      unwritten.delete(key);
    } catch {
      unwritten.set(key, value);
    }
  },

  remove(key: string): void {
    unwritten.delete(key);
    localStorage.removeItem(key);
  },

  keys: (): string[] => [...unwritten.keys(), ...Object.keys(localStorage)],

  /** Removes all entries at once, which other tabs take for a sign-out. */
  clear(): void {
    unwritten.clear();
    localStorage.clear();
  },
};

/**
 * The names of the entries that outlive the end of a session. All others are the user's own. A sign-out leaves only
 * `askedOrders`.
 */
export const LASTING_ENTRIES = {
  onboarding: 'onboarding',
  /** The token of the current cart. `CartStart` drops the cart if it was the former user's. */
  cart: '_shoppingCart',
  serverClock: 'serverClock',
  /** Orders that were sent but not confirmed: the customer sees them after the next sign-in. */
  askedOrders: 'askedOrders',
};

/** An entry that holds JSON. Unreadable text counts as no entry. */
export const storedEntry = <T>(key: string) => ({
  get(): T | undefined {
    try {
      return (JSON.parse(phoneStorage.get(key) ?? 'null') as T | null) ?? undefined;
    } catch {
      return undefined;
    }
  },
  set: (value: T) => phoneStorage.set(key, JSON.stringify(value)),
  remove: () => phoneStorage.remove(key),
});
