import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { QOVConfig } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';
import { EMPTY } from 'rxjs';
import { WidgetSpecificProductsVerticalComponent } from '../widget-specific-products-vertical/widget-specific-products-vertical.component';
import { WidgetProductsVerticalComponent } from './widget-products-vertical.component';

const [any, picked] = [WidgetProductsVerticalComponent, WidgetSpecificProductsVerticalComponent];

it.each([
  { widget: any, inputs: { promotion: 'promotion' }, size: '4', filter: { is_in_promotion: 'true' } },
  {
    widget: any,
    inputs: { promotion: 'exclusive_promotion' },
    size: '4',
    filter: { is_in_exclusive_promotion: 'true' },
  },
  { widget: any, inputs: { promotion: 'Promotion' }, size: '4', filter: {} },
  { widget: picked, inputs: { skus: 'A1,\n  B2 ', ids: '7' }, size: '2', filter: { sku__in: 'A1,B2' } },
  { widget: picked, inputs: { skus: '', ids: '7,8,9' }, size: '3', filter: { id__in: '7,8,9' } },
  { widget: picked, inputs: {}, size: '8', filter: {} },
])('asks for $size products with $filter for $inputs', async ({ widget, inputs, size, filter }) => {
  const cart = { cartChanges: EMPTY, cartWarehouseChanged: EMPTY, getWarehouseId: () => '1' };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      { provide: QOVConfig, useValue: { getCoreConfig: async () => ({}) } },
      { provide: ShoppingCartService, useValue: cart },
    ],
  });
  // The cards have requests of their own.
  TestBed.overrideTemplate(widget, '');
  const grid = TestBed.createComponent<unknown>(widget);
  for (const [name, value] of Object.entries(inputs)) grid.componentRef.setInput(name, value);
  grid.detectChanges();
  const server = TestBed.inject(HttpTestingController);
  const { request } = await vi.waitFor(() =>
    server.expectOne((asked) => asked.url.includes('store/product')),
  );
  const query = Object.fromEntries(new URLSearchParams(request.url.split('?')[1]));
  const usual = [
    'filter[inventory__warehouse]',
    'filter[is_active]',
    'filter[inventory__quantity__gt]',
    'fields',
  ];
  for (const name of usual) delete query[name];
  const filters = Object.entries(filter).map(([name, value]) => [`filter[${name}]`, value]);
  expect(query).toEqual({ 'page[size]': size, ...Object.fromEntries(filters) });
});
