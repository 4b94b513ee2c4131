export * from './lib/data';
export * from './lib/data/erp-models';
export * from './lib/data/models/coverages/Coverage.model';
export * from './lib/data/models/coverages/Ozmap.model';
export * from './lib/data/models/lookups';
export * from './lib/models';
