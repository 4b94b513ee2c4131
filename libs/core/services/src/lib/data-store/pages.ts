import { QueryResult, type Query } from '@qov/core/data';
import { expand, filter, from, map, mergeMap, scan, startWith, type Observable } from 'rxjs';
import { unlessRefused, untilAnswered } from '../until-answered';

type ReadPage<T> = (query: Query) => Observable<QueryResult<T>>;

/** A browser has six connections to a server: a long list leaves two of them to other requests. */
const PAGES_AT_ONCE = 4;

const withPage = (query: Query, number: number): Query => ({ ...query, page: { ...query.page, number } });

function paginationOf(result: QueryResult<unknown>) {
  const pagination = result.getMeta().meta?.pagination;
  if (!pagination) throw new Error('The answer to a paged request holds no pagination');
  return pagination;
}

const placeOf = (result: QueryResult<unknown>) =>
  result.getMeta().meta ? paginationOf(result) : { page: 1, pages: 1 };

/** Reads the pages after the given one, also those that the list gets while it is read. */
function readRest<T>(query: Query, read: ReadPage<T>, first: QueryResult<T>, after: number) {
  let last = after;
  /** Pages that were the last one when they were read. Once there are more, they are read again: they may be fuller. */
  const ends = new Set<number>();
  const readOn = (answer: QueryResult<T>) => {
    const { page, pages } = placeOf(answer);
    ends[page === pages ? 'add' : 'delete'](page);
    const numbers = [...ends].filter((end) => end < Math.max(last, pages));
    numbers.forEach((end) => ends.delete(end));
    while (last < pages) numbers.push(++last);
    return from(numbers).pipe(mergeMap((number) => read(withPage(query, number)), PAGES_AT_ONCE));
  };
  return readOn(first).pipe(expand(readOn));
}

/** Collects the answers. That of a page which was read again takes the place of the former one. */
const collect = <T>() =>
  scan(
    (found: QueryResult<T>[], answer: QueryResult<T>) => [
      ...found.filter((one) => placeOf(one).page !== placeOf(answer).page),
      answer,
    ],
    [],
  );

export function readPagesAsTheyCome<T>(query: Query, read: ReadPage<T>): Observable<T[]> {
  const sized = { ...query, page: query.page ?? { size: 50 } };
  // Repeat a failed page: it must not end the stream and lose the other pages.
  const readUntilAnswered = (page: Query) => read(page).pipe(untilAnswered(unlessRefused));
  return read(sized).pipe(
    mergeMap((first) => readRest(sized, readUntilAnswered, first, 0)),
    collect(),
    map((found) => found.flatMap((page) => page.getModels())),
  );
}

export function readPagesInOrder<T>(query: Query, read: ReadPage<T>): Observable<QueryResult<T>> {
  const sized = { ...query, page: query.page ?? { size: 25, number: 1 } };
  return read(sized).pipe(
    mergeMap((first) => readRest(sized, read, first, paginationOf(first).page).pipe(startWith(first))),
    collect(),
    map((found) => found.sort(byNumber)),
    // A page that arrives before an earlier one waits for it.
    filter((found) => byNumber(found.at(-1)!, found[0]!) === found.length - 1),
    map(
      (found) =>
        new QueryResult(
          found.flatMap((page) => page.getModels()),
          found.at(-1)!.getMeta(),
        ),
    ),
  );
}

const byNumber = (one: QueryResult<unknown>, other: QueryResult<unknown>) =>
  paginationOf(one).page - paginationOf(other).page;
