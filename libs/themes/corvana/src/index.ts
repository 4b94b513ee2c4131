export { OVERLAYS } from './lib/kit/open-overlays.service';
export * from './lib/routes';
export * from './lib/theme-corvana.module';
export * from './lib/theme-corvana/first-screen';
