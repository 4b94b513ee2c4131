export * from './components';
export * from './display.pipes';
export * from './layouts/layouts.component';
export * from './theme.module';
