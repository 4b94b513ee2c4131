/*
 * Tests the search for stores with a simulated phone that holds the cart, the user and the fake
 * server. The first two tests look at the requests and the order of the results, the last one at
 * which address supplies the postal code.
 */
import { TestBed } from '@angular/core/testing';
import { AddressModel } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import { cartAnswer, STORE, TestPhone } from './cart/phone.testing';
import { WarehouseService } from './warehouse.service';

describe('WarehouseService', () => {
  let phone: TestPhone;
  let stores: WarehouseService;
  beforeEach(() => {
    vi.useFakeTimers();
    phone = new TestPhone();
    phone.startWithLine();
    stores = TestBed.inject(WarehouseService);
  });
  // Fake timers are global, so they must not outlast the test.
  afterEach(() => vi.useRealTimers());

  it('lists the stores that serve a position, nearest first', () => {
    const found: unknown[] = [];
    stores.loadWarehouse('-22,9;-47,06', 'geo').subscribe((entries) => {
      for (const { warehouse, distance, type } of entries) found.push([warehouse.id, distance, type]);
    });
    const entry = (id: string, distance: number) => ({ warehouse: { id }, distance, type: ['delivery'] });
    phone
      .take('GET', 'store/warehouse/-22,9;-47,06/available_geo/')
      .flush({ data: [entry('1', 8), entry('2', 3)] });
    // The list comes out only when both stores have been read. Their answers arrive in either
    // order; the distances decide, 3 before 8.
    for (const id of ['2', '1']) phone.take('GET', `store/warehouse/${id}`).flush({ data: { ...STORE, id } });
    expect(found).toEqual([
      ['2', 3, ['delivery']],
      ['1', 8, ['delivery']],
    ]);
  });

  // The slash must be encoded, so that the text stays a single segment of the path.
  it('keeps a postal code from leading to another address', () => {
    stores.loadWarehouse('../cart', 'zip').subscribe();
    expect(
      phone.server.match(({ url }) => url === '/api/store/warehouse/..%2Fcart/available_zip/'),
    ).toHaveLength(1);
  });

  // Asks four times: with no address, with the customer's only, with a delivery address in the
  // cart, and with a store's address there, which has no user. The empty code of the third is
  // kept, as only a missing address leads on to the customer's.
  it("searches from the cart's address, else from the customer's", () => {
    const zips: unknown[] = [];
    const ask = () => stores.getOriginZip().subscribe((zip) => zips.push(zip));
    const addressIn = (postal_code: string, user?: UserModel) =>
      phone.store.createRecord(AddressModel, { id: '4', postal_code, user });
    ask();
    phone.signIn(Object.assign(phone.user('9'), { default_shipping_address: addressIn('01310100') }));
    ask();
    phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5'));
    phone.cart.getCart()!.shipping_address = addressIn('', phone.user('9'));
    ask();
    // After a pickup, the cart has the address of the store.
    phone.cart.getCart()!.shipping_address = addressIn('04048060');
    ask();
    expect(zips).toEqual([null, '01310100', '', '01310100']);
  });
});
