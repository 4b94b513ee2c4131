/*
 * Checks which pages the paginator asks its data store for, and which answers it then shows. A
 * fake store holds each query open, so a test chooses when, in what order and with what result it
 * ends, and names it by its place in the order of asking. The controls are first driven directly;
 * the last test renders the component in a host and compares the full list of queries caused by
 * its start, a click and two searches.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AbstractModel, ErrorResponse, QueryResult, type Query } from '@qov/core/data';
import { BehaviorSubject, Subject } from 'rxjs';
import { ModelPaginatorComponent } from './model-paginator.component';
import { ModelPaginatorControls, type PaginatorOptions } from './model-paginator.controls';

class Jar extends AbstractModel {
  static override readonly type = 'Jar';
}

/** A data store that records each query. A query is answered when the test calls `answer` or `fail`. */
function slowStore() {
  const asked: { query: Query; answer: Subject<QueryResult<Jar>> }[] = [];
  const findAll = (_model: unknown, query: Query) => {
    const answer = new Subject<QueryResult<Jar>>();
    asked.push({ query, answer });
    return answer;
  };
  // The answer repeats the page number of its query and puts it in the record's id, so the id on
  // show tells which query won. The subject is never completed.
  const answer = (at: number, pages: number) => {
    const { page } = asked[at]!.query;
    const pagination = { page: page!.number!, pages, count: pages * 12 };
    asked[at]!.answer.next(
      new QueryResult([{ id: `of page ${page!.number}` } as Jar], { meta: { pagination } }),
    );
  };
  const fail = (at: number, status: number) => asked[at]!.answer.error(new ErrorResponse(status, []));
  const options = {
    modelToPaginate: Jar,
    useDatastore: { findAll },
    pageSize: 12,
  } as unknown as PaginatorOptions;
  return { asked, answer, fail, options };
}

describe('ModelPaginatorControls', () => {
  // The window starts three pages before the current one and holds at most seven. Page 9 of 20
  // gives 6 to 12; page 20 starts at 17, where only four are left.
  it.each([
    { current: 1, total: 0, window: [] },
    { current: 1, total: 3, window: [1, 2, 3] },
    { current: 4, total: 20, window: [1, 2, 3, 4, 5, 6, 7] },
    { current: 9, total: 20, window: [6, 7, 8, 9, 10, 11, 12] },
    { current: 20, total: 20, window: [17, 18, 19, 20] },
  ])('offers $window on page $current of $total', ({ current, total, window }) => {
    const controls = new ModelPaginatorControls();
    const pagination = { page: current, pages: total, count: total };
    controls.updatePaginationControls({ meta: { pagination } }, []);
    expect(controls.getPagesArray()).toEqual(window);
  });

  it('shows a fixed list whole', () => {
    const controls = new ModelPaginatorControls();
    // Without a data store the options are the records themselves: page and page count become 0,
    // and the count is the array's length.
    controls.initControls({ options: [{ id: '1' }, { id: '2' }] as Jar[] });
    expect([controls.getCount(), controls.getCurrentPage(), controls.getTotalPages()]).toEqual([2, 0, 0]);
  });

  it('shows the page that was asked for last, however the answers come', () => {
    const { options, answer } = slowStore();
    const controls = new ModelPaginatorControls();
    controls.initControls(options);
    // Until this answer there is only one page, and `changePage` would ignore 2 and 3.
    answer(0, 3);
    controls.changePage(2);
    controls.changePage(3);
    answer(2, 3);
    // Page 2 answers last, but its subscription ended when page 3 was asked for.
    answer(1, 3);
    expect(controls.getEntries()).toEqual([{ id: 'of page 3' }]);
  });

  it('stays where it was when a page fails, and steps back from one that is gone', () => {
    const { options, asked, answer, fail } = slowStore();
    const controls = new ModelPaginatorControls();
    controls.initControls(options);
    answer(0, 3);
    controls.changePage(3);
    fail(1, 500);
    expect([controls.getCurrentPage(), controls.hasFailed()]).toEqual([1, true]);

    // The failure put the current page back to 1, yet the retry asks for 3, the page that failed.
    controls.tryAgain();
    expect(asked[2]!.query.page).toEqual({ size: 12, number: 3 });
    // A 404 past page 1 makes the controls query the page before at once, so `asked[3]` exists
    // without another call.
    fail(2, 404);
    expect(asked[3]!.query.page).toEqual({ size: 12, number: 2 });
    answer(3, 2);
    expect([controls.getCurrentPage(), controls.getTotalPages()]).toEqual([2, 2]);
  });
});

@Component({
  imports: [ModelPaginatorComponent],
  template: `
    <qov-model-paginator [options]="options" [search]="search" (controls)="pages.set($event)">
      {{ pages()?.getEntries()?.[0]?.id }}
    </qov-model-paginator>
  `,
})
class Host {
  static options: PaginatorOptions;
  readonly options = Host.options;
  readonly search = new BehaviorSubject<string | null>('');
  readonly pages = signal<ModelPaginatorControls | undefined>(undefined);
}

describe('ModelPaginatorComponent', () => {
  it('asks once at the start, and for the first page of whatever is searched', async () => {
    const { options, asked, answer } = slowStore();
    // Must be set before the host is created, because its field copies the static value then.
    Host.options = { ...options, options: { product_class: 'addon' } };
    const fixture = TestBed.createComponent(Host);
    await fixture.whenStable();
    answer(0, 3);
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    expect(page.textContent).toContain('of page 1');
    page.querySelector<HTMLElement>('[aria-label="Última página"]')!.click();
    answer(1, 3);
    // Neither search is answered: each starts its query at once, from page 1 although page 3 was
    // on show.
    fixture.componentInstance.search.next('a');
    fixture.componentInstance.search.next('ab');

    const filter = { product_class: 'addon' };
    expect(asked.map(({ query }) => query)).toEqual([
      { filter, search: '', page: { size: 12, number: 1 } },
      { filter, search: '', page: { size: 12, number: 3 } },
      { filter, search: 'a', page: { size: 12, number: 1 } },
      { filter, search: 'ab', page: { size: 12, number: 1 } },
    ]);
  });
});
