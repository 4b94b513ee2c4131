import type { DocumentMeta } from '@qov/core/data';

/** What the API answers, as far as the app reads it. */
export interface ResourceIdentifier {
  type: string;
  id: string;
}

export interface Resource extends ResourceIdentifier {
  attributes?: Record<string, unknown>;
  relationships?: Record<string, { data?: ResourceIdentifier | ResourceIdentifier[] | null } | undefined>;
}

export interface ApiDocument {
  data?: Resource | Resource[] | null;
  included?: Resource[];
  meta?: DocumentMeta;
}
