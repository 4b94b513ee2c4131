/*
 * Maps paths to the list pages, each fetched by a dynamic import when its route is first needed.
 * The personal lists have an array of their own that is spread into the full one, so an entry
 * added there appears in both.
 */
import type { Routes } from '@angular/router';

/** The customer's personal lists. */
export const PERSONAL_LISTS: Routes = [
  {
    path: 'already-bought',
    title: 'Já comprei',
    // The import resolves to the whole module, from which the page class is picked.
    loadComponent: () => import('./already-bought.page').then((file) => file.AlreadyBoughtPage),
  },
  {
    path: 'favorites',
    title: 'Favoritos',
    loadComponent: () => import('./favorite.page').then((file) => file.FavoritePage),
  },
];

/** Pages with one list of products. */
export const PRODUCT_LISTS: Routes = [
  {
    path: 'best-offers',
    title: 'Ofertas',
    loadComponent: () => import('./best-offers.page').then((file) => file.BestOffersPage),
  },
  {
    path: 'best-sellers',
    title: 'Mais vendidos',
    loadComponent: () => import('./best-sellers.page').then((file) => file.BestSellersPage),
  },
  {
    path: 'special-search',
    title: 'Marcas em destaque',
    loadComponent: () => import('./special-search.page').then((file) => file.SpecialSearchPage),
  },
  ...PERSONAL_LISTS,
];
