export * from './lib/components/modal/alert/alert.component';
