export interface Pagination {
  count: number;
  page: number;
  pages: number;
}

/** The `meta` member of an API answer. */
export interface DocumentMeta {
  pagination?: Pagination;
  [member: string]: unknown;
}

/** The records of a list request in server order, with the paging that came along. */
export class QueryResult<T> {
  constructor(
    private readonly models: T[],
    private readonly meta: { meta?: DocumentMeta },
  ) {}

  getModels(): T[] {
    return this.models;
  }

  getMeta(): { meta?: DocumentMeta } {
    return this.meta;
  }
}
