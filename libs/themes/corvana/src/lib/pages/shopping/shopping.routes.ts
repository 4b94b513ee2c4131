/*
 * The pages listed here are fetched only when their path is first opened. The empty path has to
 * match in full: an empty prefix fits every URL, so the redirect would send them all to the
 * categories.
 */
import type { Routes } from '@angular/router';
import { IN_BOTH_TABS } from './both-tabs.routes';

/**
 * Shared by the paths with and without `parentId`, so both show the same page component.
 */
const categories = () => import('./categories/categories.page').then((file) => file.CategoriesPage);

/** The routes below `/shopping`: to find products, and to choose an address or a store. */
export const SHOPPING_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'categories' },
  ...IN_BOTH_TABS,
  { path: 'categories', title: 'Categorias', loadComponent: categories },
  { path: 'categories/:parentId', title: 'Categorias', loadComponent: categories },
  {
    path: 'select-shipping-address',
    title: 'Seleção de endereço',
    loadComponent: () =>
      import('./select-shipping-address/select-shipping-address.page').then(
        (file) => file.SelectShippingAddressPage,
      ),
  },
  {
    path: 'select-warehouse',
    title: 'Escolha da loja',
    loadComponent: () =>
      import('./select-warehouse/select-warehouse.page').then((file) => file.SelectWarehousePage),
  },
  {
    path: 'product-details/:id',
    title: 'Detalhes do produto',
    loadComponent: () =>
      import('./product-details/product-details.page').then((file) => file.ProductDetailsPage),
  },
];
