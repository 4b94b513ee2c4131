import { inject, NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ProductOpener } from './components/product-opener.service';
import { CorvanaRoutes } from './routes';

/** The storefront as the app loads it. Its screens bring along what they use. */
@NgModule({ imports: [RouterModule.forChild(CorvanaRoutes)] })
export class ThemeCorvanaModule {
  constructor() {
    inject(ProductOpener).loadPage = () =>
      import('./pages/shopping/product-details/product-details.page').then((file) => file.ProductDetailsPage);
  }
}
