import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CorvanaRoutes } from './routes';

/** The storefront as the app loads it. Its screens bring along what they use. */
@NgModule({ imports: [RouterModule.forChild(CorvanaRoutes)] })
export class ThemeCorvanaModule {}
