export * from './lib/models';
export * from './lib/models/models';
