export * from './dialogs.service';
export * from './empty.component';
export * from './failures.service';
export * from './loadable';
export * from './loaded.component';
export * from './more.component';
export * from './paged-list';
export * from './page-visits';
