import type { Routes } from '@angular/router';

export const TEST_ROUTES: Routes = [
  {
    path: 'test/uploads',
    loadComponent: () => import('../e2e/pages/uploads.page').then((file) => file.UploadsPage),
  },
  {
    path: 'test/list',
    loadComponent: () => import('../e2e/pages/list.page').then((file) => file.ListPage),
  },
  {
    path: 'test/pieces',
    loadComponent: () => import('../e2e/pages/pieces.page').then((file) => file.PiecesPage),
  },
];
