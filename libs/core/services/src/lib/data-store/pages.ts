import { QueryResult, type Query } from '@qov/core/data';
import { expand, filter, map, mergeMap, range, scan, startWith, type Observable } from 'rxjs';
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

const readPages = <T>(query: Query, read: ReadPage<T>, from: number, to: number) =>
  range(from, to - from + 1).pipe(mergeMap((number) => read(withPage(query, number)), PAGES_AT_ONCE));

/** Reads the pages after the given one, also those that the list gets while it is read. */
function readRest<T>(query: Query, read: ReadPage<T>, first: QueryResult<T>, after: number) {
  let last = after;
  const readOn = (answer: QueryResult<T>) => {
    const pages = answer.getMeta().meta ? paginationOf(answer).pages : 1;
    const from = last + 1;
    last = Math.max(last, pages);
    return readPages(query, read, from, pages);
  };
  return readOn(first).pipe(expand(readOn));
}

export function readPagesAsTheyCome<T>(query: Query, read: ReadPage<T>): Observable<T[]> {
  const sized = { ...query, page: query.page ?? { size: 50 } };
  // Repeat a failed page: it must not end the stream and lose the other pages.
  const readUntilAnswered = (page: Query) => read(page).pipe(untilAnswered(unlessRefused));
  return read(sized).pipe(
    mergeMap((first) => readRest(sized, readUntilAnswered, first, 0)),
    scan((records, page) => [...records, ...page.getModels()], [] as T[]),
  );
}

export function readPagesInOrder<T>(query: Query, read: ReadPage<T>): Observable<QueryResult<T>> {
  const sized = { ...query, page: query.page ?? { size: 25, number: 1 } };
  return read(sized).pipe(
    mergeMap((first) => readRest(sized, read, first, paginationOf(first).page).pipe(startWith(first))),
    scan((found, page) => [...found, page].sort(byNumber), [] as QueryResult<T>[]),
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
