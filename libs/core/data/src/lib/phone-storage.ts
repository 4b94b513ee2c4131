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
