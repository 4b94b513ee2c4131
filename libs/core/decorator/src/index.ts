export * from './lib/amounts';
export * from './lib/ExtraOptions.decorator';
export * from './lib/inputs';
