export * from './lib/data/models';
export * from './lib/models';
