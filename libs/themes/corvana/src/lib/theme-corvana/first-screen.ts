import type { Injector } from '@angular/core';
import { PageFinder } from '@qov/core/dynamic-page-loader';
import { ShoppingCartService } from '@qov/plugins/store';

/** Asks for what the first screen shows while the app still waits for the server's settings. */
export function prepareFirstScreen(injector: Injector): void {
  // Restores the customer's cart, on which prices depend.
  injector.get(ShoppingCartService);
  const opensHome = ['/', '/home'].includes(location.pathname) && localStorage.getItem('onboarding');
  if (opensHome) injector.get(PageFinder).prepare('/home');
}
