import type { Routes } from '@angular/router';
import { soon } from '../placeholder/soon';
import { IN_BOTH_TABS } from './both-tabs.routes';

/** Finding and looking at what the store sells. */
export const SHOPPING_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'categories' },
  ...IN_BOTH_TABS,
  { path: 'categories', ...soon('Categorias') },
  { path: 'categories/:parentId', ...soon('Categorias') },
  {
    path: 'select-shipping-address',
    loadComponent: () =>
      import('./select-shipping-address/select-shipping-address.page').then(
        (file) => file.SelectShippingAddressPage,
      ),
  },
  {
    path: 'select-warehouse',
    loadComponent: () =>
      import('./select-warehouse/select-warehouse.page').then((file) => file.SelectWarehousePage),
  },
  {
    path: 'product-details/:id',
    loadComponent: () =>
      import('./product-details/product-details.page').then((file) => file.ProductDetailsPage),
  },
];
