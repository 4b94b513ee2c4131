import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { QovWebpimgComponent } from '@qov/core/media';
import { ViewMediaComponent } from './view-media.component';

/** The media library as a module for the routes of an admin application. This app doesn't use it. */
@NgModule({
  imports: [
    QovWebpimgComponent,
    RouterModule.forChild([{ path: '', pathMatch: 'full', component: ViewMediaComponent }]),
  ],
  exports: [QovWebpimgComponent],
})
export class CoreMediaModule {}
