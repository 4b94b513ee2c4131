/*
 * Feeds `loadOnce` from subjects, one for each read, to control when overlapping refreshes may
 * resolve.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { loadOnce } from './loadable';

it('ends a refresh that another one has cut short together with the later one', async () => {
  const reads: Subject<string>[] = [];
  const settle = () => new Promise((resolve) => setTimeout(resolve, 10));
  const loaded = TestBed.runInInjectionContext(() =>
    loadOnce(() => {
      reads.push(new Subject());
      return reads.at(-1)!;
    }),
  );
  await settle();
  // The first part of a long list is shown while the rest comes.
  reads[0]!.next('part');
  await settle();
  const seen: string[] = [];
  // The second pull cancels the read of the first, whose subject never completes, so neither
  // promise may resolve yet.
  for (let pull = 0; pull < 2; pull++) {
    void loaded.refresh().then(() => seen.push(loaded.value()));
    await settle();
  }
  expect(seen).toEqual([]);
  reads.at(-1)!.next('whole');
  // The end of the read, not its first value, lets both refreshes go on.
  reads.at(-1)!.complete();
  await settle();
  expect(seen).toEqual(['whole', 'whole']);
});
