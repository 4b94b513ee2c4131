export * from './lib/environment';
export type * from './lib/theme';
