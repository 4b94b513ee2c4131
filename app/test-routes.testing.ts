import type { Routes } from '@angular/router';

export const TEST_ROUTES: Routes = [
  {
    path: 'test/uploads',
    loadComponent: () => import('../e2e/pages/uploads.page').then((file) => file.UploadsPage),
  },
];
