export * from './lib/logo-link.directive';
export * from './lib/safe.pipe';
export * from './lib/typed-layout';
export * from './lib/usual-forms';
