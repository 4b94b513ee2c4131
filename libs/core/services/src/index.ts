export * from './lib/data-store/brevane-data-store';
export type { ApiDocument, DocumentMeta, Pagination, Resource, ResourceIdentifier } from './lib/data-store/document';
export * from './lib/data-store/query-result';
export * from './lib/model-registry';
