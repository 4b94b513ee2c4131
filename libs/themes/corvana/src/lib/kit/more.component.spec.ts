/*
 * Checks that `MoreComponent` reads a list of three pages to its end when every page arrives at
 * once. A stub in place of the browser's observer queues a report for each `observe` call, and the
 * test delivers them by hand.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { QueryResult } from '@qov/core/data';
import { of } from 'rxjs';
import { MoreComponent } from './more.component';
import { PagedList } from './paged-list';

afterEach(() => vi.unstubAllGlobals());

it('asks for page after page while its end is in sight, however quickly each one comes', async () => {
  type Report = (sights: { isIntersecting: boolean }[]) => void;
  // A browser reports once for each element that it begins to observe.
  const due: Report[] = [];
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private readonly report: Report) {}
      observe = () => due.push(this.report);
      disconnect() {}
    },
  );
  // One item for each page, so three items at the end mean that all three pages were read.
  const list = new PagedList<{ id: string }>((page) =>
    of(new QueryResult([{ id: `${page}` }], { meta: { pagination: { page, pages: 3, count: 3 } } })),
  );
  await list.start(undefined);
  const more = TestBed.createComponent(MoreComponent, { bindings: [inputBinding('of', signal(list))] });
  await more.whenStable();
  // The queue refills only if the component observes again after a page; otherwise the loop ends
  // early and the list stays too short.
  while (due.length) {
    due.shift()!([{ isIntersecting: true }]);
    await more.whenStable();
  }
  expect(list.value()).toHaveLength(3);
});
