import { Subject } from 'rxjs';
import { PreloadLater } from './preload-later';

it('fetches screens one after the other while there is a network, and those of a list before it ends', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('requestIdleCallback', undefined);
  const strategy = new PreloadLater();
  const asked: string[] = [];
  const answers: Record<string, Subject<unknown>> = {};
  const preload = (path: string, route = {}) =>
    strategy.preload({ path, ...route }, () => {
      asked.push(path);
      return (answers[path] = new Subject());
    });

  const network = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  preload('cart').subscribe();
  preload('orders').subscribe();
  preload('checkout', { loadChildren: () => [] }).subscribe();
  preload('review').subscribe();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(asked).toEqual([]);
  network.mockRestore();
  dispatchEvent(new Event('online'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked).toEqual(['cart']);
  answers.cart!.complete();
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked).toEqual(['cart', 'orders']);
  answers.orders!.error(new Error('No network'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked).toEqual(['cart', 'orders', 'checkout', 'review']);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
