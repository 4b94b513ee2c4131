import type { Routes } from '@angular/router';
import { soon } from '../placeholder/soon';

/** Screens that open in the tab from which they are called. */
export const IN_BOTH_TABS: Routes = [
  { path: 'favorites', ...soon('Favoritos') },
  { path: 'best-offers', ...soon('Ofertas') },
  { path: 'best-sellers', ...soon('Mais vendidos') },
  { path: 'already-bought', ...soon('Já comprados') },
  { path: 'special-search', ...soon('Busca') },
  {
    path: 'category/:id',
    loadComponent: () => import('./category/category.page').then((file) => file.CategoryPage),
  },
  {
    path: 'cart',
    loadComponent: () => import('./cart/cart.page').then((file) => file.CartPage),
  },
  {
    path: 'catalog',
    loadComponent: () => import('./catalog/catalog.page').then((file) => file.CatalogPage),
  },
];
