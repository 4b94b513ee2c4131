import { inject } from '@angular/core';
import {
  Router,
  UrlSegment,
  type CanMatchFn,
  type Route,
  type Routes,
  type UrlMatcher,
} from '@angular/router';
import { CoreDynamicPageLoaderResolver } from '@qov/core/dynamic-page-loader';
import { CorvanaResolver } from './corvana.resolver';
import { ThemeDynamicCorvanaComponent } from './dynamic/theme-dynamic-corvana.component';
import { OnboardingGuard } from './guards/onboarding.guard';
import { IN_BOTH_TABS } from './pages/shopping/both-tabs.routes';
import { ThemeCorvanaComponent } from './theme-corvana/theme-corvana.component';

/** Matches any path. The path is a parameter, so that Ionic keeps a page for each URL to go back to. */
const anyPath: UrlMatcher = (segments) => ({
  consumed: segments,
  posParams: { path: new UrlSegment(segments.join('/'), {}) },
});

/** All other paths: staff may have written a CMS page for them. */
const cmsPage: Route = {
  matcher: anyPath,
  component: ThemeDynamicCorvanaComponent,
  resolve: { page: CoreDynamicPageLoaderResolver },
};

/** False after a redirect to "/" from another path: the server's start page then shows at "/", not at "/home". */
const isRootUrl: CanMatchFn = () => !inject(Router).currentNavigation()?.extractedUrl.root.hasChildren();

/** Every path of the app. The first entry that matches decides. */
export const CorvanaRoutes: Routes = [
  {
    path: '',
    resolve: { cres: CorvanaResolver },
    children: [
      {
        path: 'welcome',
        title: 'Boas-vindas',
        loadComponent: () => import('./pages/welcome/welcome.page').then((file) => file.WelcomePage),
      },
      {
        path: 'auth',
        loadChildren: () => import('./pages/auth/auth.routes').then((file) => file.AUTH_ROUTES),
      },
      {
        path: 'checkout',
        loadChildren: () => import('./pages/checkout/checkout.routes').then((file) => file.CHECKOUT_ROUTES),
      },
      {
        path: 'staff',
        loadChildren: () => import('./pages/staff/staff.routes').then((file) => file.STAFF_ROUTES),
      },
      {
        path: '',
        component: ThemeCorvanaComponent,
        canActivate: [OnboardingGuard],
        children: [
          {
            path: 'cdash',
            loadChildren: () => import('./pages/cdash/cdash.routes').then((file) => file.CDASH_ROUTES),
          },
          {
            path: 'shopping',
            loadChildren: () =>
              import('./pages/shopping/shopping.routes').then((file) => file.SHOPPING_ROUTES),
          },
          { path: 'home', children: [...IN_BOTH_TABS, cmsPage] },
          {
            path: '',
            pathMatch: 'full',
            canMatch: [isRootUrl],
            children: [{ path: '', pathMatch: 'full', redirectTo: '/home' }],
          },
          cmsPage,
        ],
      },
    ],
  },
];
