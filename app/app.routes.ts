import type { Routes } from '@angular/router';
import { TEST_ROUTES } from './test-routes';

/** All screens come from the storefront's library. Only the build for browser tests adds `TEST_ROUTES`. */
export const AppRouting: Routes = [
  ...TEST_ROUTES,
  { path: '', loadChildren: () => import('@qov/themes/corvana').then((theme) => theme.ThemeCorvanaModule) },
];
