import type { Routes } from '@angular/router';
import { asSuperuser } from '../e2e/pages/superuser';

const recordPage = () => import('./back-office/record.page').then((file) => file.RecordPage);

/** Record types by the path of their edit screen, to which rows in forms link. */
const ROW_SCREENS = {
  'store/shipping/booking-rules': 'BookingRules',
  'store/shipping/store-postal-code-range': 'StorePostalCodeRange',
  'store/catalog/inventory': 'Inventory',
};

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
  {
    path: 'test/records',
    canActivate: [asSuperuser],
    loadComponent: () => import('./back-office/types.page').then((file) => file.TypesPage),
  },
  {
    path: 'test/records/:type',
    canActivate: [asSuperuser],
    loadComponent: () => import('./back-office/records.page').then((file) => file.RecordsPage),
  },
  {
    path: 'test/records/:type/:id',
    canActivate: [asSuperuser],
    loadComponent: recordPage,
  },
  {
    path: 'test/back-office',
    canActivate: [asSuperuser],
    loadChildren: () => import('./back-office/frame.page').then((file) => file.BACK_OFFICE_ROUTES),
  },
  ...Object.entries(ROW_SCREENS).map(([address, type]) => ({
    path: `${address}/edit/:id`,
    data: { type },
    canActivate: [asSuperuser],
    loadComponent: recordPage,
  })),
];
