/*
 * Checks which request each list page sends: its endpoint and the filters in its query. Each case
 * creates the page for a signed-in customer and store 7, waits for the product request, and
 * compares the address and the decoded filters with the expected ones.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { QOVConfig, TokenStorage } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';
import { EMPTY, of } from 'rxjs';
import { AlreadyBoughtPage } from './already-bought.page';
import { BestOffersPage } from './best-offers.page';
import { BestSellersPage } from './best-sellers.page';
import { FavoritePage } from './favorite.page';
import { SpecialSearchPage } from './special-search.page';

/**
 * The minimum of 5 from the stubbed config, as the query carries it. Favorites ignore that minimum
 * and expect a quantity above 0 instead.
 */
const WELL_STOCKED = { inventory__quantity__gte: '5' };

it.each([
  { page: BestOffersPage, path: 'store/product', filter: { ...WELL_STOCKED, is_in_promotion: 'true' } },
  {
    page: BestSellersPage,
    path: 'store/product/bestsellers',
    filter: { ...WELL_STOCKED, best_sellers_products__warehouse: '7' },
  },
  {
    page: SpecialSearchPage,
    inputs: { brand: '3,4' },
    path: 'store/product',
    filter: { ...WELL_STOCKED, brand__in: '3,4' },
  },
  { page: SpecialSearchPage, path: 'store/product', filter: WELL_STOCKED },
  {
    page: AlreadyBoughtPage,
    path: 'store/product/user_bought',
    filter: { ...WELL_STOCKED, bought_products__warehouse: '7' },
  },
  { page: FavoritePage, path: 'store/product/favorites', filter: { inventory__quantity__gt: '0' } },
])('asks $path for $filter', async ({ page, inputs, path, filter }) => {
  localStorage.setItem('warehouse_id', '7');
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([]),
      {
        provide: TokenStorage,
        useValue: { changes: of({ isValid: () => true, payload: { user_id: 1 } }) },
      },
      { provide: QOVConfig, useValue: { getCoreConfig: async () => ({ minimum_stock_to_sell: '5' }) } },
      {
        provide: ShoppingCartService,
        useValue: { cartChanges: EMPTY, cartWarehouseChanged: EMPTY, getWarehouseId: () => '7' },
      },
    ],
  });
  // Without its template the page renders no layout or child components, so only the page class
  // and its list are at work.
  TestBed.overrideTemplate(page, '');
  const view = TestBed.createComponent<unknown>(page);
  // Inputs are set before the first change detection, so that the first request already has the
  // brands.
  for (const [name, value] of Object.entries(inputs ?? {})) view.componentRef.setInput(name, value);
  view.detectChanges();
  const server = TestBed.inject(HttpTestingController);
  // The request follows the config's promise, so it isn't there yet after change detection. Until
  // then expectOne throws, and waitFor tries again.
  const { request } = await vi.waitFor(() => server.expectOne(({ url }) => url.includes('store/product')));
  const [address, query] = request.url.split('?');
  // Keeps the parameters named like filter[...]: filter[brand__in] with 3,4 becomes the pair
  // brand__in and 3,4. For other names the empty array makes flatMap drop them.
  const filters = [...new URLSearchParams(query)].flatMap(([name, value]) => {
    const key = /^filter\[(.+)\]$/.exec(name)?.[1];
    return key ? [[key, value]] : [];
  });
  // Anchored at the end, so that store/product doesn't match store/product/bestsellers; one
  // trailing slash is allowed.
  expect(address).toMatch(new RegExp(`(^|/)${path}/?$`));
  // Compares the whole set, so an unexpected filter fails too. The case without brands thereby
  // checks that no brand__in is sent.
  expect(Object.fromEntries(filters)).toEqual({ inventory__warehouse: '7', is_active: 'true', ...filter });
});
