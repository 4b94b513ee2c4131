import { NgModule } from '@angular/core';
import { ContentViewer } from './content-viewer/content-viewer.component';
import { CoreDynamicPageLoaderComponent } from './dynamic-page-loader.component';

const COMPONENTS = [ContentViewer, CoreDynamicPageLoaderComponent];

/** The components that show CMS pages, as one import. This app doesn't use it. */
@NgModule({ imports: COMPONENTS, exports: COMPONENTS })
export class CoreDynamicPageLoaderModule {}
