import { QueryResult, type Query } from '@qov/core/data';
import { concat, defer, EMPTY, filter, map, mergeMap, range, scan, tap, type Observable } from 'rxjs';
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

/** Reads these pages and, if the list has got more meanwhile, goes on with its former last one: it may be fuller now. */
function readPages<T>(query: Query, read: ReadPage<T>, from: number, to: number): Observable<QueryResult<T>> {
  let last = to;
  return concat(
    range(from, to - from + 1).pipe(
      mergeMap((number) => read(withPage(query, number)), PAGES_AT_ONCE),
      tap((answer) => (last = Math.max(last, placeOf(answer).pages))),
    ),
    defer(() => (last > to ? readPages(query, read, to, last) : EMPTY)),
  );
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
    mergeMap((first) => readPages(sized, readUntilAnswered, 1, placeOf(first).pages)),
    collect(),
    map((found) => found.flatMap((page) => page.getModels())),
  );
}

export function readPagesInOrder<T>(query: Query, read: ReadPage<T>): Observable<QueryResult<T>> {
  const sized = { ...query, page: query.page ?? { size: 25, number: 1 } };
  return read(sized).pipe(
    mergeMap((first) => {
      const { page, pages } = paginationOf(first);
      return concat([first], readPages(sized, read, page + 1, pages));
    }),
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
