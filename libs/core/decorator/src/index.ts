export * from './lib/ExtraOptions.decorator';
