import { WarehouseModel } from '../models/Warehouse.model';
import { TestBed } from '@angular/core/testing';
import { STORE, TestPhone } from './cart/phone.testing';
import { InventoryService } from './inventory.service';

describe('InventoryService', () => {
  let phone: TestPhone;
  let stock: InventoryService;
  const record = (store: string, price: number) => ({
    type: 'Inventory',
    id: `${store}7`,
    attributes: { price },
    relationships: { warehouse: { data: { type: 'Warehouse', id: store } } },
  });
  const answer = (...records: object[]) => phone.take('GET', 'store/inventory').flush({ data: records });
  const priceOf = (product = phone.product('7')) => {
    const prices: unknown[] = [];
    stock.getInventory(product).subscribe((found) => prices.push(found?.price));
    return prices;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    phone = new TestPhone();
    phone.startWithLine();
    stock = TestBed.inject(InventoryService);
  });
  afterEach(() => vi.useRealTimers());

  it('asks once for all cards of a product, and again after ninety minutes', () => {
    const [one, other] = [priceOf(), priceOf()];
    answer(record('1', 5));
    expect([one, other]).toEqual([[5], [5]]);
    vi.advanceTimersByTime(90 * 60_000);
    expect(priceOf()).toEqual([5]);
    vi.advanceTimersByTime(1);
    const later = priceOf();
    answer(record('1', 6));
    expect(later).toEqual([6]);
  });

  it('asks once for a new list, also where its former cards still wait for an answer', () => {
    stock.getInventory(phone.product('7')).subscribe().unsubscribe();
    const products = ['7', '8'].map((id) => phone.product(id));
    stock.askTogether(products);
    for (const product of products) stock.getInventory(product).subscribe();
    const waiting = phone.asked('GET', 'store/inventory').filter(({ cancelled }) => !cancelled);
    expect(waiting).toHaveLength(1);
  });

  it('remembers that the store does not sell a product', () => {
    priceOf();
    answer();
    expect(priceOf()).toEqual([undefined]);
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
