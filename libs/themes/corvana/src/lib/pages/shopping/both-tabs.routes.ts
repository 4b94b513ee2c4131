import type { Routes } from '@angular/router';
import { PRODUCT_LISTS } from './product-lists/product-lists.routes';

/** The routes that exist below both `/home` and `/shopping`. */
export const IN_BOTH_TABS: Routes = [
  ...PRODUCT_LISTS,
  {
    path: 'category/:id',
    title: 'Categoria',
    loadComponent: () => import('./category/category.page').then((file) => file.CategoryPage),
  },
  {
    path: 'cart',
    title: 'Meu carrinho',
    loadComponent: () => import('./cart/cart.page').then((file) => file.CartPage),
  },
  {
    path: 'catalog',
    title: ({ queryParamMap }) => ['Busca', queryParamMap.getAll('q').at(-1)].filter(Boolean).join(': '),
    runGuardsAndResolvers: 'paramsOrQueryParamsChange',
    loadComponent: () => import('./catalog/catalog.page').then((file) => file.CatalogPage),
  },
];
