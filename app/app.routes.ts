import type { Routes } from '@angular/router';

/** Every screen belongs to the storefront. */
export const AppRouting: Routes = [
  { path: '', loadChildren: () => import('@qov/themes/corvana').then((theme) => theme.CorvanaRoutes) },
];
