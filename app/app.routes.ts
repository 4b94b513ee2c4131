import type { Routes } from '@angular/router';
import { TEST_ROUTES } from './test-routes';

/** Every screen belongs to the storefront. */
export const AppRouting: Routes = [
  ...TEST_ROUTES,
  { path: '', loadChildren: () => import('@qov/themes/corvana').then((theme) => theme.ThemeCorvanaModule) },
];
