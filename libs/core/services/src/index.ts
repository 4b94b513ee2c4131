export * from './lib/data-store/brevane-data-store';
export type {
  ApiDocument,
  DocumentMeta,
  Pagination,
  Resource,
  ResourceIdentifier,
} from './lib/data-store/document';
export * from './lib/data-store/query-result';
export * from './lib/model-registry';
export * from './lib/auth';
export * from './lib/auth-user.service';
export * from './lib/auth.guard';
export * from './lib/client-user.service';
export type * from './lib/config-groups';
export * from './lib/login-strategy';
export * from './lib/phone';
export * from './lib/versions';
export * from './lib/admin';
export * from './lib/analytics';
export * from './lib/seo.service';
export * from './lib/tools';
export * from './lib/until-answered';
export * from './lib/core-services.module';
export * from './lib/google-maps-lazy-config';
export * from './lib/qov-config.service';
export * from './lib/update-screen';
