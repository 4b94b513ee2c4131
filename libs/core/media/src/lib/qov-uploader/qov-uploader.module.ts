import { NgModule } from '@angular/core';
import { QovUploaderComponent } from './qov-uploader.component';

@NgModule({ imports: [QovUploaderComponent], exports: [QovUploaderComponent] })
export class QovUploaderModule {}
