export * from './AbstractForm';
export * from './build-form';
export * from './day-times';
