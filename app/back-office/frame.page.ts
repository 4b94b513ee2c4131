/*
 * Builds a back office for tests out of a route tree and a page that frames its screens with a
 * layout and a menu. `SCREENS` feeds both the menu and the routes, so an entry added there gets
 * its link and its route together. One branch of the tree shows the bare layouts, the other puts
 * the pieces, the `SCREENS` and the sign-in pages into the frame's outlet.
 */
import { Component, importProvidersFrom } from '@angular/core';
import { RouterOutlet, type Routes } from '@angular/router';
import { MenuComponent, OneColumnLayoutComponent, ThemeModule, type MenuEntry } from '@qov/core/admin';
import {
  AuthComponent,
  LoginComponent,
  LogoutComponent,
  RequestPasswordComponent,
  ResetPasswordComponent,
} from '@qov/core/auth/components';
import { documentOutline, homeOutline, logInOutline } from 'ionicons/icons';

interface Screen {
  title: string;
  path: string;
  loadComponent: Routes[number]['loadComponent'];
}

/** Screens of the back office that have no route in the shop. */
const SCREENS: Screen[] = [
  {
    title: 'Media Files',
    path: 'media',
    loadComponent: () => import('@qov/core/media/view-media').then((file) => file.ViewMediaComponent),
  },
  {
    title: 'Relatório de envio',
    path: 'form-report',
    loadComponent: () => import('@qov/core/cms/form-report').then((file) => file.CoreCmsFormReportComponent),
  },
];

/**
 * Must equal the address at which `BACK_OFFICE_ROUTES` is mounted, because the menu's links are
 * absolute: the path `media` becomes `/test/back-office/media`.
 */
const ROOT = '/test/back-office';

/** Layout and menu for testing the back office's screens; an admin application would bring its own. */
@Component({
  selector: 'qov-back-office-page',
  imports: [MenuComponent, OneColumnLayoutComponent, RouterOutlet],
  template: `
    <qov-one-column-layout>
      <qov-menu [items]="menu" />
      <router-outlet />
    </qov-one-column-layout>
  `,
})
export class BackOfficePage {
  protected readonly menu: MenuEntry[] = [
    { title: 'Pieces', link: `${ROOT}/pieces`, icon: homeOutline, home: true },
    ...SCREENS.map(({ title, path }) => ({ title, link: `${ROOT}/${path}`, icon: documentOutline })),
    { title: 'Sign In', link: `${ROOT}/auth/login`, icon: logInOutline },
  ];

  constructor() {
    // Once an earlier screen has removed the loading block, the lookup gives null and `?.` skips
    // the call.
    document.getElementById('main-loading')?.remove();
  }
}

/**
 * The outer route adds no segment to the URL; it holds the theme's providers, so that both
 * branches share them. The redirect to `pieces` needs `pathMatch: 'full'`, since an empty path is
 * a prefix of every URL.
 */
export const BACK_OFFICE_ROUTES: Routes = [
  {
    path: '',
    providers: [importProvidersFrom(ThemeModule.forRoot())],
    children: [
      {
        path: 'layouts/:name',
        loadComponent: () => import('./layouts.page').then((file) => file.OfficeLayoutsPage),
      },
      {
        path: '',
        component: BackOfficePage,
        children: [
          { path: '', pathMatch: 'full', redirectTo: 'pieces' },
          {
            title: 'Pieces',
            path: 'pieces',
            loadComponent: () => import('./pieces.page').then((file) => file.OfficePiecesPage),
          },
          ...SCREENS.map(({ title, path, loadComponent }) => ({ title, path, loadComponent })),
          {
            path: 'auth',
            component: AuthComponent,
            children: [
              { path: 'login', title: 'Sign In', component: LoginComponent },
              { path: 'request-password', title: 'Forgot Password', component: RequestPasswordComponent },
              { path: 'reset-password', title: 'Reset password', component: ResetPasswordComponent },
              { path: 'logout', title: 'Log out', component: LogoutComponent },
            ],
          },
        ],
      },
    ],
  },
];
