/*
 * Checks the route table with the real router. The first suite opens addresses and compares the
 * final URL, the screen and the guards that were asked, in order. The second test walks the whole
 * tree, loading the lazy parts, and lists screens without a title.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, type ActivatedRouteSnapshot, type Routes } from '@angular/router';
import { CoreDynamicPageLoaderResolver } from '@qov/core/dynamic-page-loader';
import { CheckoutGuard } from './guards/checkout.guard';
import { ConnectionGuard } from './guards/connection.guard';
import { OnboardingGuard } from './guards/onboarding.guard';
import { CollectorGuard } from './guards/staff-work.guards';
import { StaffGuard } from './guards/staff.guard';
import { CorvanaRoutes } from './routes';

describe('CorvanaRoutes', () => {
  // The keys are the names that the tests expect, the values are the classes to replace. A guard
  // that isn't listed runs for real.
  const guards = { StaffGuard, CollectorGuard, ConnectionGuard, CheckoutGuard, OnboardingGuard };
  let asked: string[];

  // Each replaced guard notes its name and lets the navigation pass: `push` returns the new
  // length, which is at least 1 and so true.
  beforeEach(() => {
    asked = [];
    TestBed.configureTestingModule({
      providers: [
        provideRouter(CorvanaRoutes),
        { provide: CoreDynamicPageLoaderResolver, useValue: { resolve: () => 'page' } },
        ...Object.entries(guards).map(([name, guard]) => ({
          provide: guard,
          useValue: { canActivate: () => Boolean(asked.push(name)) },
        })),
      ],
    });
  });

  const SHOP = 'OnboardingGuard';

  // `leads` is left out where the URL stays as it was typed. `to` is a class name, or "page" for
  // the CMS route, whose resolver is replaced by that word.
  it.each([
    { path: '/', leads: '/home', to: 'page', past: [SHOP] },
    { path: '/auth', leads: '/auth/sign-in', to: 'SignInPage', past: [] },
    { path: '/auth/register?redirect=a', leads: '/auth/sign-up?redirect=a', to: 'SignUpPage', past: [] },
    { path: '/auth/already-signed-in', leads: '/', to: 'page', past: [SHOP] },
    { path: '/staff', leads: '/staff/dashboard', to: 'StaffDashPage', past: ['StaffGuard'] },
    { path: '/staff/collector/order-info/7', to: 'OrderInfoPage', past: ['StaffGuard', 'CollectorGuard'] },
    { path: '/staff/collector/extra', to: 'page', past: [SHOP] },
    { path: '/checkout/booking', to: 'SelectDatetimePage', past: ['ConnectionGuard', 'CheckoutGuard'] },
    { path: '/cdash', to: 'CdashRootPage', past: [SHOP] },
    {
      path: '/cdash/my-orders',
      leads: '/auth/sign-in?redirect=%2Fcdash%2Fmy-orders',
      to: 'SignInPage',
      past: [SHOP],
    },
    { path: '/home/catalog?q=caf%C3%A9', to: 'CatalogPage', past: [SHOP] },
    { path: '/home/ofertas/hoje', to: 'page', past: [SHOP] },
    { path: '/welcome/extra', to: 'page', past: [SHOP] },
  ])('$path shows $to', async ({ path, leads = path, to, past }) => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl(path);
    let screen: ActivatedRouteSnapshot = router.routerState.snapshot.root;
    // The innermost route is the one whose screen shows; those above it are frames and guards.
    while (screen.firstChild) screen = screen.firstChild;
    const { data, component } = screen;
    // A class can carry a leading underscore at run time, which is cut off before comparing.
    const shown = data.page ?? component?.name.replace(/^_/, '');
    expect([router.url, shown, asked]).toEqual([leads, to, past]);
  });
});

it('every screen has a title, except those that set their own', async () => {
  const untitled: string[] = [];
  const look = async (routes: Routes, above = '') => {
    for (const route of routes) {
      // Empty paths add a slash each, hence the odd results: two empty levels and `home` give
      // `///home`. A route with a matcher has no path and is written as `**`.
      const path = `${above}/${route.path ?? '**'}`;
      const loaded = (await route.loadChildren?.()) as Routes | undefined;
      await look(loaded ?? route.children ?? [], path);
      // A component with children is a frame around other screens and needs no title.
      const isScreen = route.loadComponent || (route.component && !route.children);
      if (isScreen && !route.title) untitled.push(path);
    }
  };
  await look(CorvanaRoutes);
  expect(untitled).toEqual(['///home/**', '///**']);
});
