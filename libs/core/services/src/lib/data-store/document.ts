/** What the API answers, as far as the app reads it. */
export interface ResourceIdentifier {
  type: string;
  id: string;
}

export interface Resource extends ResourceIdentifier {
  attributes?: Record<string, unknown>;
  relationships?: Record<string, { data?: ResourceIdentifier | ResourceIdentifier[] | null } | undefined>;
}

export interface Pagination {
  count: number;
  page: number;
  pages: number;
}

export interface DocumentMeta {
  pagination?: Pagination;
  [member: string]: unknown;
}

export interface ApiDocument {
  data?: Resource | Resource[] | null;
  included?: Resource[];
  meta?: DocumentMeta;
}
