import type { DocumentMeta } from '@qov/core/data';

/** The parts of a JSON:API document that the app reads. */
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
