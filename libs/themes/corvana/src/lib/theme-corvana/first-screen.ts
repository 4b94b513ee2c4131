import type { Injector } from '@angular/core';
import { PageFinder } from '@qov/core/dynamic-page-loader';
import { QOVConfig } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';

/** Asks for what the first screen shows while the app still waits for the server's settings. */
export function prepareFirstScreen(injector: Injector): void {
  const settings = injector.get(QOVConfig);
  const hasFailed = !settings.loading && !settings.data;
  if (hasFailed) return;
  // Restores the customer's cart, on which prices depend.
  injector.get(ShoppingCartService);
  const opensHome = ['/', '/home'].includes(location.pathname) && localStorage.getItem('onboarding');
  if (opensHome) injector.get(PageFinder).prepare('/home');
}
