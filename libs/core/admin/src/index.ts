export * from './lib/@theme';
export * from './lib/kit';
