export * from './AbstractForm';
