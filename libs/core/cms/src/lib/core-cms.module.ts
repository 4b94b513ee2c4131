import { NgModule } from '@angular/core';
import { CoreCmsFormReportComponent } from './components/form-report/form-report.component';
import { CoreCmsFormComponent } from './components/form/form.component';
import { CoreCmsGalleryComponent } from './components/gallery/gallery.component';
import { CoreCmsLinkComponent } from './components/link/link.component';
import { CoreCmsMapsComponent } from './components/maps/maps.component';

const COMPONENTS = [
  CoreCmsGalleryComponent,
  CoreCmsMapsComponent,
  CoreCmsLinkComponent,
  CoreCmsFormComponent,
  CoreCmsFormReportComponent,
];

/**
 * All components that CMS pages embed, and the form report, for other applications. This app does not import the
 * module: it loads each component on demand.
 */
@NgModule({ imports: COMPONENTS, exports: COMPONENTS })
export class CoreCmsModule {}
