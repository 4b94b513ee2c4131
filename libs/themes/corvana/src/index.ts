export * from './lib/corvana.resolver';
export * from './lib/routes';
