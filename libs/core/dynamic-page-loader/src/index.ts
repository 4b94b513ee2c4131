export * from './lib/content-viewer/content-viewer.component';
export * from './lib/content-viewer/embedded-components';
export * from './lib/dynamic-page-loader.component';
export * from './lib/dynamic-page-loader.module';
export * from './lib/dynamic-page-loader.resolver';
export * from './lib/page-finder.service';
