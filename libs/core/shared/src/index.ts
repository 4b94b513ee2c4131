export * from './lib/logo-link.directive';
export * from './lib/module-import-guard';
export * from './lib/safe.pipe';
