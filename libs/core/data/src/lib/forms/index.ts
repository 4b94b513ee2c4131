export * from './AbstractForm';
export * from './build-form';
