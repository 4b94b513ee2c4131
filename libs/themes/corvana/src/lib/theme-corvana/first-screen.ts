import type { Injector } from '@angular/core';
import { LASTING_ENTRIES, phoneStorage } from '@qov/core/data';
import { PageFinder } from '@qov/core/dynamic-page-loader';
import { QOVConfig } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';
import { embeddedComponents } from '../dynamic/embedded-components';

/** The tags of the widgets that a start page usually contains. */
const USUAL_TAGS = [
  'qov-widget-image-slider-a1',
  'qov-widget-image-slider-a2',
  'qov-widget-categories-slider',
  'qov-widget-product-slides-a2',
  'qov-widget-products-vertical',
];

/** Sends the requests of the first screen early, while the app still waits for the server's settings. */
export function prepareFirstScreen(injector: Injector): void {
  const settings = injector.get(QOVConfig);
  const hasFailed = !settings.loading && !settings.data;
  if (hasFailed) return;
  const opensHome =
    ['/', '/home'].includes(location.pathname) && phoneStorage.get(LASTING_ENTRIES.onboarding);
  if (opensHome) injector.get(PageFinder).prepare('/home');
  // Restores the customer's cart, on which prices depend.
  injector.get(ShoppingCartService);
  if (!opensHome) return;
  // While the request for the page is running, there is time to load the code of its widgets.
  for (const { tag, load } of embeddedComponents) if (USUAL_TAGS.includes(tag)) void load();
}
