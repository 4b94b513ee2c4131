import { NgModule } from '@angular/core';
import { QovUploaderComponent } from './qov-uploader.component';

/** The uploader as a module. This app doesn't use it. */
@NgModule({ imports: [QovUploaderComponent], exports: [QovUploaderComponent] })
export class QovUploaderModule {}
