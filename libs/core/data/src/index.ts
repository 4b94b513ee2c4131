export * from './lib/absolute-address';
export * from './lib/chosen-warehouse';
export type * from './lib/data-store';
export * from './lib/error-response';
export * from './lib/escape-html';
export { copyContent, sameContent } from './lib/fields/content';
export * from './lib/fields/converters';
export {
  Attribute,
  BelongsTo,
  declarationsOf,
  followOwnClass,
  HasMany,
  keepUndeclaredAttribute,
  type LinkDeclaration,
} from './lib/fields/declarations';
export { linkedRecords } from './lib/fields/linked-records';
export { modelOfField } from './lib/fields/linked-records';
export { RECORD_STATE, type Sent } from './lib/fields/record-state';
export type * from './lib/forms';
export * from './lib/measure';
export * from './lib/models';
export * from './lib/models/display-groups';
export * from './lib/models/Email.model';
export * from './lib/models/excerpt';
export * from './lib/models/list-cells';
export * from './lib/models/models';
export * from './lib/models/smart-table-options';
export * from './lib/path-segment';
export * from './lib/query';
export * from './lib/query-result';
export * from './lib/validators/QOVValidators';
export * from './lib/validators/taxpayer-number';
