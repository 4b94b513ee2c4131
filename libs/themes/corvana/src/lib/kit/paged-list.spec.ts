/*
 * Drives a `PagedList` by hand: each request waits in a queue until the test answers it or lets it
 * fail. Tests therefore decide the order of events, and compare the ids on show as one string.
 * Nothing is awaited, so the list has to take in an answer as soon as it is emitted.
 */
import { ErrorResponse, QueryResult } from '@qov/core/data';
import { Subject } from 'rxjs';
import { PagedList } from './paged-list';

describe('PagedList', () => {
  interface Item {
    id: string;
  }
  let asked: { page: number; answer: Subject<QueryResult<Item>> }[];
  let list: PagedList<Item, string>;
  const read = (page: number) => {
    const answer = new Subject<QueryResult<Item>>();
    asked.push({ page, answer });
    return answer;
  };

  beforeEach(() => {
    asked = [];
    list = new PagedList(read);
    // The customer may return to a page before it has called `start`.
    void list.refresh();
    void list.catchUp();
    expect(asked).toEqual([]);
    void list.start('apples');
  });

  // Answers the oldest waiting request, under the page number that it asked for: "ab" becomes two
  // records with the ids "a" and "b".
  const answer = (ids: string, pages = 3, count = 9) => {
    const { page, answer } = asked.shift()!;
    const models = [...ids].map((id) => ({ id }));
    answer.next(new QueryResult(models, { meta: { pagination: { page, pages, count } } }));
    answer.complete();
  };
  const fail = () => asked.shift()!.answer.error('lost');
  const shown = () =>
    list
      .value()
      .map(({ id }) => id)
      .join('');

  it('asks for a page that failed again and keeps the others meanwhile', () => {
    answer('ab');
    void list.more();
    fail();
    expect([shown(), list.error(), list.moreError()]).toEqual(['ab', undefined, 'lost']);
    void list.more();
    expect(asked[0]!.page).toBe(2);
    // Another record has joined the list since the first page was read, so "b" has moved to this page.
    answer('bc');
    expect([shown(), list.moreError(), list.isComplete()]).toEqual(['abc', undefined, false]);
  });

  it('misses no record that moves up because earlier ones have left the list', () => {
    answer('ab');
    // The count falls from 9 to 7 with the answer to this request. The list then sends another
    // request by itself, and puts "c" and "d" before "e" and "f".
    void list.more();
    // Records "a" and "b" have left the list, so "c" and "d" have moved up to the first page.
    answer('ef', 3, 7);
    answer('cd', 3, 7);
    expect([shown(), list.isComplete()]).toEqual(['abcdef', false]);
    void list.more();
    asked.shift()!.answer.error(new ErrorResponse(404, [{ detail: 'Página inválida.' }]));
    // After the 404 the list steps back to page 2, where "f" is already known and only "g" is
    // added.
    expect(asked[0]!.page).toBe(2);
    answer('fg', 2, 4);
    expect([shown(), list.isComplete()]).toEqual(['abcdefg', true]);
  });

  it('drops the answer to a list that was left', () => {
    // Takes the first request out of the queue unanswered, so that "x" goes to the one for
    // "pears".
    const { answer: late } = asked.shift()!;
    void list.start('pears');
    answer('x', 1);
    late.next(new QueryResult([{ id: 'a' }], {}));
    expect([shown(), list.isComplete()]).toEqual(['x', true]);
  });

  it('refreshes every page at once, and stops where the list has become shorter', () => {
    answer('ab');
    void list.more();
    answer('cd');
    void list.refresh();
    expect(shown()).toBe('abcd');
    answer('b', 1);
    // The old records stay until the new ones are in. As page 1 is now the only page, no request
    // for page 2 follows.
    expect([shown(), asked.length, list.isComplete()]).toEqual(['b', 0, true]);
  });

  it('changes two lists between which records move together or not at all', () => {
    answer('ab', 1);
    // Both lists share `read`, so their requests wait in the same queue.
    const history = new PagedList<Item, string>(read);
    void history.start('eaten');
    answer('c', 1);
    const both = () => [shown(), history.value().map(({ id }) => id)];
    void list.refresh(history);
    answer('b', 1);
    fail();
    // The new "b" had already arrived when the other list failed, yet neither list changes.
    expect(both()).toEqual(['ab', ['c']]);
    void list.refresh(history);
    answer('b', 1);
    answer('ac', 1);
    expect(both()).toEqual(['b', ['a', 'c']]);
  });
});
