/*
 * Plays the server for `InventoryService`: a subscription to `getInventory` sends a request, the
 * test answers it by hand, and the prices that arrive are compared. The service's cache lives as
 * long as the injector, so `beforeEach` builds a new phone and service for each test. The clock is
 * faked because the age of an entry decides whether a product is asked for again. The tests cover
 * single products, lists with and without a filter on the server, and a change of store.
 */
import { WarehouseModel } from '../models/Warehouse.model';
import type { TestRequest } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { InventoryModel } from '../models/Inventory.model';
import { cartAnswer, line, pagination, STORE, TestPhone } from './cart/phone.testing';
import { InventoryService } from './inventory.service';

describe('InventoryService', () => {
  let phone: TestPhone;
  let stock: InventoryService;
  // Names no product, which `find` does not need but `findAll` does. The id is the store and a 7,
  // so store 2 gives "27".
  const record = (store: string, price: number) => ({
    type: 'Inventory',
    id: `${store}7`,
    attributes: { price },
    relationships: { warehouse: { data: { type: 'Warehouse', id: store } } },
  });
  const answer = (...records: object[]) => phone.take('GET', 'store/inventory').flush({ data: records });
  // Returns the array before the answer is here and fills it later: [] means still waiting,
  // [undefined] means answered without a record.
  const priceOf = (product = phone.product('7')) => {
    const prices: unknown[] = [];
    stock.getInventory(product).subscribe((found) => prices.push(found?.price));
    return prices;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    phone = new TestPhone();
    // Gives the cart its store first; without one, `inStore` would hold every request back.
    phone.startWithLine();
    stock = TestBed.inject(InventoryService);
  });
  afterEach(() => vi.useRealTimers());

  it('asks once for all cards of a product, and again after ninety minutes', () => {
    const [one, other] = [priceOf(), priceOf()];
    answer(record('1', 5));
    expect([one, other]).toEqual([[5], [5]]);
    // Exactly ninety minutes still counts as fresh, since `known` compares with `<=`; one
    // millisecond more makes the entry too old.
    vi.advanceTimersByTime(90 * 60_000);
    expect(priceOf()).toEqual([5]);
    vi.advanceTimersByTime(1);
    const later = priceOf();
    answer(record('1', 6));
    expect(later).toEqual([6]);
  });

  it('asks once for a new list, also where its former cards still wait for an answer', () => {
    // Leaves an entry without `since`, whose request was cancelled when its last subscriber left.
    stock.getInventory(phone.product('7')).subscribe().unsubscribe();
    const products = ['7', '8'].map((id) => phone.product(id));
    stock.askTogether(products);
    for (const product of products) stock.getInventory(product).subscribe();
    const waiting = phone.asked('GET', 'store/inventory').filter(({ cancelled }) => !cancelled);
    expect(waiting).toHaveLength(1);
  });

  describe('with many products', () => {
    // Six products, so that two have to wait while four requests run.
    const ids = ['7', '8', '9', '10', '11', '12'];
    let prices: Record<string, unknown>;
    // The price equals the product's id, so a price under the wrong product would show.
    const sold = (id: string) => ({
      ...record('1', Number(id)),
      relationships: {
        ...record('1', 0).relationships,
        product: { data: { type: 'Product', id } },
      },
    });
    const show = (...shown: string[]) => {
      const products = shown.map((id) => phone.product(id));
      stock.askTogether(products);
      for (const product of products)
        stock.getInventory(product).subscribe((found) => (prices[product.id] = found?.price));
    };
    const asked = () => phone.asked('GET', 'store/inventory');
    // Does not match `product__id__in`, so it throws on a request for many products.
    const productOf = ({ request }: TestRequest) =>
      /filter\[product__id\]=(\d+)/.exec(request.urlWithParams)![1]!;

    beforeEach(() => (prices = {}));

    it('asks once for all of them', () => {
      show('7', '8');
      // An answer with 8 alone still obeys the filter, so 7 counts as not sold and is not asked
      // for again.
      answer(sold('8'));
      expect([prices, asked()]).toEqual([{ 7: undefined, 8: 8 }, []]);
    });

    it.each([
      ['refuses the filter', (all: TestRequest) => all.flush({}, { status: 400, statusText: 'x' })],
      ['ignores the filter', (all: TestRequest) => all.flush({ data: [sold('7'), sold('1')] })],
      ['leaves out the products', (all: TestRequest) => all.flush({ data: [record('1', 5)] })],
    ])('asks for each by itself, a few at a time, once the server %s', (_, refuse) => {
      show(...ids);
      refuse(asked()[0]!);
      const first = asked();
      expect(first.map(productOf)).toEqual(ids.slice(0, 4));
      // A failed request frees its place as well, so 11 and 12 start; the "online" event then lets
      // 7 be asked for again.
      first[0]!.error(new ProgressEvent('error'));
      for (const request of first.slice(1)) request.flush({ data: [sold(productOf(request))] });
      window.dispatchEvent(new Event('online'));
      for (const request of asked()) request.flush({ data: [sold(productOf(request))] });
      expect(prices).toEqual(Object.fromEntries(ids.map((id) => [id, Number(id)])));
      show('13');
      expect(asked().map(productOf)).toEqual(['13']);
    });

    it('asks for each by itself once the server has failed twice at the filter', () => {
      show('7', '8');
      // The first failure is repeated (1 < 2); the second reaches `MOST_FAILED_ANSWERS` and ends
      // the request for many.
      for (let tries = 0; tries < 2; tries++) {
        asked()[0]!.flush({}, { status: 500, statusText: 'x' });
        window.dispatchEvent(new Event('online'));
      }
      expect(asked().map(productOf)).toEqual(['7', '8']);
    });

    it('renews the prices of shown products in place, unless the store has changed meanwhile', () => {
      const product = phone.product('7');
      const renewal = () => {
        stock.renew([product]).subscribe();
        return asked()[0]!;
      };
      let shown: InventoryModel | undefined;
      stock.getInventory(product).subscribe((found) => (shown = found));
      answer(sold('7'));
      // Far beyond the lifetime of an entry: that `priceOf` below asks nothing shows that `renew`
      // has restarted its age.
      vi.advanceTimersByTime(14 * 60 * 60_000);
      const dearer = { ...sold('7'), attributes: { price: 9 } };
      renewal().flush({ data: [dearer] });
      // `shown` is still the object of the first answer, so 9 proves a change in place.
      expect([shown!.price, priceOf(), asked()]).toEqual([9, [9], []]);
      const late = renewal();
      phone.cart.setWarehouse(phone.store.createRecord(WarehouseModel, { ...STORE.attributes, id: '2' }));
      // This price of 7 belongs to the former store and must not replace the 9.
      late.flush({ data: [sold('7')] });
      expect(shown!.price).toBe(9);
    });

    it.each([503, 401])('asks for all again after a %i', (status) => {
      show('7', '8');
      asked()[0]!.flush({}, { status, statusText: 'x' });
      window.dispatchEvent(new Event('online'));
      answer(sold('7'), sold('8'));
      expect(prices).toEqual({ 7: 7, 8: 8 });
    });
  });

  it('remembers that the store does not sell a product', () => {
    priceOf();
    answer();
    expect(priceOf()).toEqual([undefined]);
  });

  it('waits for the lines of the cart when the store changes', () => {
    const product = phone.cart.getCart()!.items![0]!.product!;
    // A record of the former store makes the service wait for the cart's lines instead of asking
    // by itself.
    product.inventory = [phone.store.createRecord(InventoryModel, { warehouse: phone.cart.getWarehouse() })];
    const prices: unknown[] = [];
    stock.followInventory(product).subscribe((found) => prices.push(found?.price));
    phone.cart.setWarehouse(phone.store.createRecord(WarehouseModel, { ...STORE.attributes, id: '2' }));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    expect(phone.asked('GET', 'store/inventory')).toEqual([]);
    const isThere = { warehouse: { data: { type: 'Warehouse', id: '2' } } };
    phone.take('GET', 'store/cart/5').flush(cartAnswer('5', {}, isThere));
    const stored = { data: [{ type: 'Inventory', id: '27' }] };
    // Links the product to the included record "27", so the line brings the price of store 2
    // along.
    const bought = { type: 'Product', id: '7', relationships: { inventory: stored } };
    phone.take('GET', 'store/cart-item').flush({
      data: [line('70', '7', 2)],
      included: [bought, record('2', 8)],
      meta: { pagination },
    });
    // The first value is undefined because the record made above has no price.
    expect([prices, phone.asked('GET', 'store/inventory')]).toEqual([[undefined, 8], []]);
  });

  it("never takes another store's record, held or read", () => {
    const product = phone.product('7');
    const prices: unknown[] = [];
    stock.followInventory(product).subscribe((found) => prices.push(found?.price));
    answer(record('1', 5));
    phone.cart.setWarehouse(phone.store.createRecord(WarehouseModel, { ...STORE.attributes, id: '2' }));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    answer(record('1', 5), record('2', 8));
    expect(prices).toEqual([5, 8]);
  });
});
