/*
 * Checks that `phoneStorage` stays usable when the browser refuses to write. Each test starts with
 * a stored "old" cart, then makes writes fail, so that new values are held in memory in front of
 * the stored ones.
 */
import { phoneStorage } from './phone-storage';

describe('phoneStorage with a full browser storage', () => {
  // Only writing fails; reading and removing still reach the real storage, as with a full one.
  const fill = () =>
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError');
    });

  beforeEach(() => localStorage.setItem('cart', 'old'));

  afterEach(() => {
    vi.restoreAllMocks();
    phoneStorage.clear();
  });

  it('keeps a new value, which hides the stored one, until the entry is removed', () => {
    fill();
    phoneStorage.set('cart', 'new');
    expect(phoneStorage.get('cart')).toBe('new');
    phoneStorage.remove('cart');
    // Both copies must go, or the stored "old" would show again.
    expect(phoneStorage.get('cart')).toBeNull();
  });

  it('writes again as soon as there is room', () => {
    fill();
    phoneStorage.set('cart', 'unwritten');
    vi.restoreAllMocks();
    phoneStorage.set('cart', 'written');
    // A successful write also has to drop the value in memory, which would otherwise keep hiding
    // the stored one.
    expect([phoneStorage.get('cart'), localStorage.getItem('cart')]).toEqual(['written', 'written']);
  });

  it('gives way to what another tab writes later', () => {
    fill();
    phoneStorage.set('cart', 'new');
    // Browsers send this event only to other tabs, so the test dispatches it itself.
    dispatchEvent(new StorageEvent('storage', { key: 'cart' }));
    expect(phoneStorage.get('cart')).toBe('old');
  });

  it('lists and clears what it holds itself, too', () => {
    fill();
    phoneStorage.set('token', 'secret');
    // Keys held in memory come before the stored ones.
    expect(phoneStorage.keys()).toEqual(['token', 'cart']);
    phoneStorage.clear();
    expect(phoneStorage.get('token')).toBeNull();
  });
});
