import type { Routes } from '@angular/router';
import { CorvanaResolver } from './corvana.resolver';

/** Every path of the app. */
export const CorvanaRoutes: Routes = [
  {
    path: '',
    resolve: { cres: CorvanaResolver },
    children: [{ path: '**', loadComponent: () => import('./pages/first.page').then((file) => file.FirstPage) }],
  },
];
