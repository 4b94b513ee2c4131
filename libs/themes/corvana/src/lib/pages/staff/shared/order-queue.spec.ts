/*
 * Tests how the order queue pages, sorts and retries, and how `dayWord` names days. A small
 * component hosts the queue, and a fake store serves the arrays in `pages` and logs each order
 * request in `asked`. Each test sets `pages`, and `failures` if needed, before calling `open`,
 * which builds the component and returns its queue.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ErrorResponse, QueryResult, type Query } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderStepModel, type OrderModel } from '@qov/plugins/store';
import { defer, of, throwError } from 'rxjs';
import { orderQueue } from './order-queue';
import { dayWord } from './slot-line.component';

/** An order with its id, the start of its booking slot and the id of its collector. */
const order = (id: string, datetime_start?: number, taker?: string) =>
  ({
    id,
    booking_slot: { datetime_start },
    collector_assigned: taker && { id: taker },
  }) as unknown as OrderModel;

/**
 * `orderQueue` calls `inject` and `effect`, so it has to be created inside a component.
 */
@Component({ template: '' })
class QueuePage {
  readonly query = signal<Query | undefined>({ fields: 'id' });
  readonly queue = orderQueue({
    step: 'pending_fulfillment',
    query: this.query,
    isWaiting: ({ collector_assigned }) => !collector_assigned,
  });
}

describe('a queue of orders', () => {
  let pages: OrderModel[][];
  let failures: number;
  const asked: unknown[] = [];

  function open() {
    asked.length = 0;
    // `defer` runs the body on every subscription, so each retry is logged and can fail anew.
    const findAll = (model: unknown, { page, filter }: { page: { number: number }; filter: object }) =>
      defer(() => {
        // The step lookup is answered before the log and the failures, so both concern order
        // requests only.
        if (model === OrderStepModel) return of(new QueryResult([{ id: '3' }], {}));
        asked.push({ ...filter, page: page.number });
        if (failures-- > 0) return throwError(() => new ErrorResponse(500));
        const pagination = { count: 0, page: page.number, pages: pages.length };
        return of(new QueryResult(pages[page.number - 1]!, { meta: { pagination } }));
      });
    TestBed.configureTestingModule({ providers: [{ provide: BrevaneDataStore, useValue: { findAll } }] });
    const page = TestBed.createComponent(QueuePage);
    page.detectChanges();
    return page.componentInstance.queue;
  }
  const shown = (queue: ReturnType<typeof open>) => queue.value().map(({ id }) => id);

  beforeEach(() => (failures = 0));

  // Order 'a' has a collector, so page 1 shows nothing and page 2 is fetched unasked. Its slots
  // 20, none and 10 sort to soon, late, never. Page 3 comes only with `more`, and its slot 5 goes
  // to the front.
  it('goes on until there is an order that waits, and sorts all by their time', async () => {
    pages = [[order('a', 9, '5')], [order('late', 20), order('never'), order('soon', 10)], [order('now', 5)]];
    const queue = open();
    await vi.waitFor(() => expect(shown(queue)).toEqual(['soon', 'late', 'never']));
    expect(asked).toEqual([1, 2].map((page) => ({ step__id__in: '3', page })));
    await queue.pages.more();
    expect(shown(queue)).toEqual(['now', 'soon', 'late', 'never']);
  });

  // Page 1 holds only a taken order, so the queue can't call itself empty until page 2, the last,
  // has arrived: two requests.
  it('is empty only once its last page has said so', async () => {
    pages = [[order('a', 9, '5')], []];
    const queue = open();
    await vi.waitFor(() => expect(queue.hasValue()).toBe(true));
    expect([asked.length, shown(queue)]).toEqual([2, []]);
  });

  // `retry(3)` allows four attempts. Three failures leave the fourth to succeed; four use them all
  // up and surface as an error, from which `reload` recovers.
  it.each([
    { failed: 3, isShown: true },
    { failed: 4, isShown: false },
  ])('after $failed failures in a row it shows orders: $isShown', async ({ failed, isShown }) => {
    pages = [[order('a', 9)]];
    failures = failed;
    const queue = open();
    expect([queue.hasValue(), !queue.error()]).toEqual([isShown, isShown]);
    await queue.reload();
    expect(shown(queue)).toEqual(['a']);
  });
});

// The reference time is 22:00 and the tested days start at midnight, so tomorrow is only two hours
// away yet must be 'Amanhã': calendar days count, not hours. Day 23 + 21 = 44 rolls over into
// January.
it.each([
  [0, 'Hoje'],
  [1, 'Amanhã'],
  [5, 'segunda-feira'],
  [21, 'quarta-feira'],
  [-1, 'ontem'],
  [-3, 'último domingo'],
  [-8, 'terça-feira'],
])('calls the day %s days from a Wednesday "%s"', (days, word) =>
  expect(dayWord(new Date(2026, 11, 23 + days), new Date(2026, 11, 23, 22))).toBe(word),
);
