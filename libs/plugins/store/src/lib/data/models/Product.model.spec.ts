/*
 * Checks prices, stock, catalog queries and small text helpers of the product model on a real data
 * store whose HTTP calls end in Angular's testing backend. The chosen store comes from
 * `warehouse_id` in `localStorage`, so a test sets it before it calls the model. Tests that need
 * the server subscribe first, then claim the request by its exact URL and answer it themselves.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { BrevaneDataStore } from '@qov/core/services';
import type { Observable } from 'rxjs';
import { InventoryModel } from './Inventory.model';
import { ProductModel } from './Product.model';
import { WarehouseModel } from './Warehouse.model';

describe('ProductModel', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;

  beforeEach(() => {
    // Needed besides the clearing in `afterEach`, which is skipped when `verify` throws. A
    // leftover `warehouse_id` would change the prices and URLs of the next test.
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [BrevaneDataStore, provideHttpClient(), provideHttpClientTesting()],
    });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
  });
  afterEach(() => {
    // Fails on any request that no `expectOne` has claimed, so the price tests also prove that
    // reading a price sends none.
    server.verify();
    localStorage.clear();
  });

  const product = (members = {}) => store.createRecord(ProductModel, { id: '5', ...members });
  const shop = (id: string) => store.createRecord(WarehouseModel, { id });
  // A price is looked up by the id of the stock record's warehouse; the stock record itself needs
  // no id here.
  const stock = (warehouse: string, members = {}) =>
    store.createRecord(InventoryModel, { warehouse: shop(warehouse), ...members });

  describe('prices', () => {
    const list = '12.50';
    // Weighed units take the current price from `kg`: with `price` 17 and `kg` 34.9, `now` is
    // 34.9. Without a unit type, `kg` 1 is ignored and `price` 8.99 counts. The list price of 12.5
    // becomes the full price beside a club price of 9.90, but not beside one of 13.00, where it
    // stays at the base of 12.
    const cases = [
      { when: 'a rule lowers a unit', unit: 'regular', base: 10.99, price: 8.99, full: 10.99, now: 8.99 },
      { when: 'no unit type is known', unit: null, base: 10.99, price: 8.99, kg: 1, full: 10.99, now: 8.99 },
      {
        when: 'a rule lowers a kilogram',
        unit: 'by_weight',
        base: 39.9,
        price: 17,
        kg: 34.9,
        full: 39.9,
        now: 34.9,
      },
      {
        when: 'pieces are weighed',
        unit: 'WEIGHT_BY_UNIT',
        base: 39.9,
        price: 17,
        kg: 34.9,
        full: 39.9,
        now: 34.9,
      },
      {
        when: 'a club price is lower',
        unit: 'regular',
        base: 9.9,
        price: 9.9,
        list,
        club: '9.90',
        full: 12.5,
        now: 9.9,
      },
      {
        when: 'a club price is higher',
        unit: 'regular',
        base: 12,
        price: 12,
        list,
        club: '13.00',
        full: 12,
        now: 12,
      },
      { when: 'a sale runs', unit: 'regular', base: 11, price: 11, list, sale: '11.00', full: 12.5, now: 11 },
      {
        when: 'a sale by weight runs',
        unit: 'by_weight',
        base: 11,
        price: 11,
        kg: 11,
        list,
        sale: '11.00',
        full: 12.5,
        now: 11,
      },
      { when: 'nothing is lowered', unit: 'regular', base: 12.5, price: 12.5, list, full: 12.5, now: 12.5 },
      { when: 'no price is known', unit: 'regular', full: undefined, now: undefined },
    ];

    it.each(cases)(
      'are $full and now $now when $when',
      ({ unit, base, price, kg, list, sale, club, full, now }) => {
        const prices = { unit_type: unit, base_price: base, price, kilogram_price: kg, pricing_sale: sale };
        const own = product({ ...prices, pricing_list: list, exclusive_pricing_sale: club });
        // A stock record carries the list and club prices in its `get_` members, the product in
        // the plain ones. Both ways must give the same pair of prices.
        const inStore = product({
          inventory: [stock('7', { ...prices, get_pricing_list: list, get_exclusive_pricing_sale: club })],
        });
        expect([own.getFullPrice(), own.getDiscountPrice()]).toEqual([full, now]);
        expect([inStore.getFullPrice('7'), inStore.getDiscountPrice('7')]).toEqual([full, now]);
      },
    );

    // A store that is asked for wins over the chosen one, and a store without a record falls back
    // to the product's own 1 and 5. Store 3 has a least stock of 0, which counts as not set and
    // also gives 5. Ids compare as text: the number 3 finds '3', but '07' doesn't find '7'.
    it.each([
      { chosen: '7', asked: null, price: 7, minStock: 2, when: 'the customer has chosen it' },
      { chosen: '7', asked: 3, price: 3, minStock: 5, when: 'it is asked for' },
      { chosen: '9', asked: null, price: 1, minStock: 5, when: 'the chosen one has no record' },
      { chosen: '07', asked: null, price: 1, minStock: 5, when: 'the id only looks alike' },
      { chosen: null, asked: null, price: 1, minStock: 5, when: 'none is chosen' },
    ])('and least stock follow the store when $when', ({ chosen, asked, price, minStock }) => {
      // `setItem` would turn null into the text 'null', which would then count as a chosen store.
      if (chosen) localStorage.setItem('warehouse_id', chosen);
      const sold = product({
        price: 1,
        min_stock: 5,
        inventory: [stock('3', { price: 3, min_stock: 0 }), stock('7', { price: 7, min_stock: 2 })],
      });
      expect([sold.getDiscountPrice(asked), sold.getMinStock(asked)]).toEqual([price, minStock]);
    });
  });

  it('reads the stock of the chosen store once, and again after a failure', () => {
    localStorage.setItem('warehouse_id', '7');
    const url =
      '/api/store/inventory?include=warehouse&page[size]=1&filter[product__id]=5&filter[warehouse__id]=7';
    const sold = product();
    const inventory = sold.getInventory();
    const failed = vi.fn();
    inventory.subscribe({ error: failed });
    server.expectOne(url).flush(null, { status: 500, statusText: 'Error' });
    expect(failed).toHaveBeenCalled();

    // The same observable must ask again here, so a failure isn't kept as its answer.
    inventory.subscribe();
    server.expectOne(url).flush({ data: [] });
    const answered = vi.fn();
    inventory.subscribe(answered);
    // No request is claimed this time: the empty list comes from the kept answer, and a second
    // read would fail in `verify`.
    expect(answered).toHaveBeenCalledWith([]);
  });

  describe('catalog queries', () => {
    const fields = ProductModel.SKELETON_FIELDS_MARKET;
    const skeleton = `fields=${fields.replaceAll(',', '%2C')}`;
    const page = { size: 8, number: 1 };
    const none = null;

    it.each<{ what: string; ask: () => Observable<unknown>; url: string }>([
      {
        what: 'a category of the chosen store',
        ask: () => product().getAllForMarket(none, none, page, { categories__id: 12 }, none, 'name', fields),
        url:
          `/api/store/product?${skeleton}&filter[inventory__warehouse]=3&filter[is_active]=true` +
          '&filter[inventory__quantity__gt]=0&filter[categories__id]=12&page[size]=8&page[number]=1&sort=name',
      },
      {
        what: 'another store, with filters of its own, at another address',
        // The store passed in, 9, wins over the chosen 3, and the caller's `is_active` replaces
        // the default. The stock filter is `gte` 0 here, which also lets sold-out products
        // through.
        ask: () =>
          product().getAllForMarket(
            '0',
            shop('9'),
            none,
            { is_active: false },
            'café',
            none,
            'id',
            'tags',
            none,
            '/api/x/',
          ),
        url:
          '/api/x/?fields=id&filter[search]=caf%C3%A9&filter[inventory__warehouse]=9&filter[is_active]=false' +
          '&filter[inventory__quantity__gte]=0&include=tags',
      },
      {
        what: 'a search, whose own filters hold',
        // Unlike in the catalog query, the caller's `search` and `is_active` give way to the
        // searched text and the default; only the unrelated `a` is added.
        ask: () =>
          product().marketSearch(0, none, page, 'pão', none, none, none, {
            search: 'x',
            is_active: false,
            a: 1,
          }),
        url:
          `/api/store/product/search/?text=p%C3%A3o&filter[is_active]=true&filter[a]=1&filter[warehouse]=3` +
          `&filter[quantity__gt]=0&${skeleton}&page[size]=8&page[number]=1`,
      },
      {
        what: 'similar products',
        // The id is encoded, so its slash and question mark neither split the path nor start the
        // query.
        ask: () => product().getMoreLikeThis('../5?'),
        url: 'api/store/product/mlt/..%2F5%3F?filter[inventory__warehouse]=3',
      },
      {
        what: 'add-ons',
        ask: () => product({ id: 'a/b' }).load_addons(store),
        url: '/api/store/product/a%2Fb/addons/',
      },
      {
        what: 'option lists',
        ask: () => product({ id: 'a/b' }).load_options(store),
        url: '/api/store/product/a%2Fb/options/?include=options',
      },
    ])('ask for $what', ({ ask, url }) => {
      localStorage.setItem('warehouse_id', '3');
      ask().subscribe();
      // The URL is compared as one string, so the order and the encoding of the parameters count
      // too.
      server.expectOne(url).flush({ data: [] });
    });

    // The store filter must be left out altogether, not sent empty, while the other two defaults
    // stay.
    it('name no store while none is chosen', () => {
      product().getAllForMarket(none, none, none, none, none, none, 'id').subscribe();
      server.expectOne(
        '/api/store/product?fields=id&filter[is_active]=true&filter[inventory__quantity__gt]=0',
      );
    });
  });

  // Hyphens at the ends are dropped, but spaces there become underscores. Inside, a run of spaces
  // or hyphens shrinks to one character, so ' -- ' becomes '_-_'.
  it.each([
    ['Café Torrado 500g', 'cafe_torrado_500g'],
    ['Óleo de Soja  900ml', 'oleo_de_soja_900ml'],
    ['Pão Francês (kg)', 'pao_frances_kg'],
    ['--Leite -- Integral-', 'leite_-_integral'],
    [' Arroz ', '_arroz_'],
  ])('makes a slug of "%s"', (name, slug) => expect(product({ name }).getSlug()).toBe(slug));

  // A path is completed with the page's origin; an empty text must give undefined, not the bare
  // origin.
  it.each([
    ['/media/a.png', `${location.origin}/media/a.png`],
    ['https://cdn.example/a.png', 'https://cdn.example/a.png'],
    ['', undefined],
  ])('finds the image "%s"', (first_image, url) => expect(product({ first_image }).firstImageUrl).toBe(url));
});
