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

/** All that pages embed, with the report of forms, for an admin application. The shop loads each by itself. */
@NgModule({ imports: COMPONENTS, exports: COMPONENTS })
export class CoreCmsModule {}
