import type { Route, Routes } from '@angular/router';
import { soon } from '../placeholder/soon';
import { IN_BOTH_TABS } from './both-tabs.routes';

const categories: Route = {
  loadComponent: () => import('./categories/categories.page').then((file) => file.CategoriesPage),
};

/** Finding and looking at what the store sells. */
export const SHOPPING_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'categories' },
  ...IN_BOTH_TABS,
<<<<<<< HEAD
  { path: 'categories', ...soon('Categorias') },
  { path: 'categories/:parentId', ...soon('Categorias') },
  {
    path: 'select-shipping-address',
    loadComponent: () =>
      import('./select-shipping-address/select-shipping-address.page').then(
        (file) => file.SelectShippingAddressPage,
      ),
  },
=======
  { path: 'categories', ...categories },
  { path: 'categories/:parentId', ...categories },
  { path: 'select-shipping-address', ...soon('Endereço de entrega') },
>>>>>>> 7754c8f (Open categories, the category browser and the barbecue planner in place of their placeholders)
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
