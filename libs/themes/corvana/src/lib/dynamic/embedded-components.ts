import { Injectable, type Type } from '@angular/core';
import {
  EmbeddedComponents,
  embeddedComponents as everywhere,
  type EmbeddedComponent,
} from '@qov/core/dynamic-page-loader';
import { PluginStoreError404Component } from '@qov/plugins/store';
import { HeaderA1Component } from '../components/header-a1/header-a1.component';

/** For components whose code is loaded with the page anyway. */
const here = (type: Type<unknown>) => () => Promise.resolve(type);

/** The tags that the storefront's pages may hold. A page loads the code of those that it shows. */
export const embeddedComponents: readonly EmbeddedComponent[] = [
  ...everywhere,
  { tag: 'qov-header-a1', load: here(HeaderA1Component) },
  {
    tag: 'qov-warehouse',
    load: () => import('../components/warehouse/warehouse.component').then((file) => file.WarehouseComponent),
  },
  { tag: 'qov-error-404', load: here(PluginStoreError404Component) },
  {
    tag: 'qov-widget-product-slides-a1',
    load: () =>
      import('../components/widget-product-slides/widget-product-slides-a1.component').then(
        (file) => file.WidgetProductSlidesA1Component,
      ),
  },
  {
    tag: 'qov-widget-product-slides-a2',
    load: () =>
      import('../components/widget-product-slides/widget-product-slides-a2.component').then(
        (file) => file.WidgetProductSlidesA2Component,
      ),
  },
  {
    tag: 'qov-widget-categories-list',
    load: () =>
      import('../components/widget-categories-list/widget-categories-list.component').then(
        (file) => file.WidgetCategoriesListComponent,
      ),
  },
  {
    tag: 'qov-widget-categories-slider',
    load: () =>
      import('../components/widget-categories-slider/widget-categories-slider.component').then(
        (file) => file.WidgetCategoriesSliderComponent,
      ),
  },
  {
    tag: 'qov-widget-image-slider-a1',
    load: () =>
      import('../components/widget-image-slider/widget-image-slider-a1.component').then(
        (file) => file.WidgetImageSliderA1Component,
      ),
  },
  {
    tag: 'qov-widget-image-slider-a2',
    load: () =>
      import('../components/widget-image-slider/widget-image-slider-a2.component').then(
        (file) => file.WidgetImageSliderA2Component,
      ),
  },
  {
    tag: 'qov-widget-post-loop',
    load: () =>
      import('../components/widget-post-loop/widget-post-loop.component').then(
        (file) => file.WidgetPostLoopComponent,
      ),
  },
  {
    tag: 'qov-widget-products-vertical',
    load: () =>
      import('../components/widget-products-vertical/widget-products-vertical.component').then(
        (file) => file.WidgetProductsVerticalComponent,
      ),
  },
  {
    tag: 'qov-widget-specific-products-vertical',
    load: () =>
      import('../components/widget-specific-products-vertical/widget-specific-products-vertical.component').then(
        (file) => file.WidgetSpecificProductsVerticalComponent,
      ),
  },
];

@Injectable({ providedIn: 'root' })
export class CorvanaEmbeddedComponents extends EmbeddedComponents {
  override readonly components = embeddedComponents;
}
