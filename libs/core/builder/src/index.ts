export * from './lib/builder-jsonlogic';
