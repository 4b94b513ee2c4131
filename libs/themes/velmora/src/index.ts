export * from './lib/components/modal/alert/alert.component';
export * from './lib/overlays.service';
