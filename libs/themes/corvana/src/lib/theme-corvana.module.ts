import { inject, NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CMS_MODELS } from '@qov/core/cms';
import { MEDIA_MODELS } from '@qov/core/media';
import { addModels, AuthUserService } from '@qov/core/services';
import { CATALOG_MODELS, ORDER_MODELS } from '@qov/plugins/store';
import { CARRIER_MODELS } from '@qov/plugins/store_carrier_manual';
import { EREDE_MODELS } from '@qov/plugins/store_payment_erede';
import { PIX_MODELS } from '@qov/plugins/store_payment_pix';
import { ProductOpener } from './components/product-opener.service';
import { ScreenLoader, SessionEnd } from './kit';
import { CorvanaRoutes } from './routes';
import { LateOrders } from './theme-corvana/late-orders.service';
import { LostCarts } from './theme-corvana/lost-carts.service';
import { PhoneLinks } from './theme-corvana/phone-links.service';

// Registered when this file loads: the first screen's requests are sent before Angular creates the module.
addModels(CMS_MODELS, MEDIA_MODELS, CATALOG_MODELS, ORDER_MODELS, CARRIER_MODELS, EREDE_MODELS, PIX_MODELS);

/** The routes of the storefront, and the services that start with it. Each screen imports its own components. */
@NgModule({ imports: [RouterModule.forChild(CorvanaRoutes)] })
export class ThemeCorvanaModule {
  constructor() {
    const sessionEnd = inject(SessionEnd);
    inject(AuthUserService).sessionEnded.subscribe(() => void sessionEnd.tell());
    inject(LateOrders);
    inject(LostCarts);
    inject(PhoneLinks);
    // Listens for screens whose code the router can't load.
    inject(ScreenLoader);
    inject(ProductOpener).loadPage = () =>
      import('./pages/shopping/product-details/product-details.page').then((file) => file.ProductDetailsPage);
  }
}
