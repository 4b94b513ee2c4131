import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { QovWebpimgComponent } from '@qov/core/media';
import { ViewMediaComponent } from './view-media.component';

/** Brings the media library to an admin application, at the address under which its routes load this. */
@NgModule({
  imports: [
    QovWebpimgComponent,
    RouterModule.forChild([{ path: '', pathMatch: 'full', component: ViewMediaComponent }]),
  ],
  exports: [QovWebpimgComponent],
})
export class CoreMediaModule {}
