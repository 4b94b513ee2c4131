import { NgModule } from '@angular/core';
import { FileDropDirective } from './file-drop.directive';
import { FileSelectDirective } from './file-select.directive';

/** The directives for choosing and dropping files, as one import. This app doesn't use it. */
@NgModule({
  imports: [FileDropDirective, FileSelectDirective],
  exports: [FileDropDirective, FileSelectDirective],
})
export class ChunkFileUploadModule {}
