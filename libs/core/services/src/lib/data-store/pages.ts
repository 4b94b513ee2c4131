import { QueryResult, type Query } from '@qov/core/data';
import { EMPTY, expand, last, mergeMap, range, scan, type Observable } from 'rxjs';

type ReadPage<T> = (query: Query) => Observable<QueryResult<T>>;

const withPage = (query: Query, number: number): Query => ({ ...query, page: { ...query.page, number } });

function paginationOf(result: QueryResult<unknown>) {
  const pagination = result.getMeta().meta?.pagination;
  if (!pagination) throw new Error('The answer to a paged request holds no pagination');
  return pagination;
}

export function readPagesAtOnce<T>(query: Query, read: ReadPage<T>): Observable<T[]> {
  const sized = { ...query, page: query.page ?? { size: 50 } };
  return read(sized).pipe(
    mergeMap((first) => range(1, first.getMeta().meta ? paginationOf(first).pages : 1)),
    mergeMap((number) => read(withPage(sized, number))),
    scan((records, page) => [...records, ...page.getModels()], [] as T[]),
  );
}

export function readPagesInTurn<T>(query: Query, read: ReadPage<T>): Observable<QueryResult<T>> {
  const first = { ...query, page: query.page ?? { size: 25, number: 1 } };
  return read(first).pipe(
    expand((result) => {
      const { page, pages } = paginationOf(result);
      return page < pages ? read(withPage(first, page + 1)) : EMPTY;
    }),
    scan((all, page) => new QueryResult([...all.getModels(), ...page.getModels()], page.getMeta())),
    last(),
  );
}
