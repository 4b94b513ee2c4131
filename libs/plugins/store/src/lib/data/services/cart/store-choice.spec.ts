/*
 * Checks which store a cart ends up with and when listeners and the stored `warehouse_id` learn of
 * it. Each test gets a new `TestPhone`, brings the cart into a starting state, triggers a change
 * and answers the requests by hand. Answers are flushed synchronously, so the expectations can
 * follow at once.
 */
import { AddressModel } from '@qov/core/data';
import { WarehouseModel } from '../../models/Warehouse.model';
import { cartAnswer, STORE, TestPhone } from './phone.testing';

describe('The store of a cart', () => {
  let phone: TestPhone;
  // The address id is '1' before the store's id, so store 2 has address 12, which a later
  // expectation relies on.
  const storeOf = (id: string) =>
    Object.assign(phone.store.createRecord(WarehouseModel, { id }), {
      address: phone.store.createRecord(AddressModel, { id: `1${id}` }),
    });
  beforeEach(() => {
    // Comes before the phone is created, so that timers set by the service are fake too and don't
    // fire by themselves.
    vi.useFakeTimers();
    phone = new TestPhone();
  });
  afterEach(() => vi.useRealTimers());

  it('is on the cart and on the phone before anybody hears of a change', () => {
    phone.startWithLine();
    // Each entry records cart and localStorage at the moment of the event. Reading them after the
    // test would not show that they were updated first.
    const heard: unknown[] = [];
    phone.cart.cartWarehouseChanged.subscribe((hasChanged) =>
      heard.push([hasChanged, phone.cart.getWarehouse()!.id, localStorage.getItem('warehouse_id')]),
    );
    phone.cart.setWarehouse(storeOf('2'));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    phone.cart.setWarehouse(storeOf('2'));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    // The first entry is the replayed event from startup. Going from store 1 to 2 gives true, and
    // choosing 2 again gives false, though it is saved again.
    expect(heard).toEqual([
      [true, '1', '1'],
      [true, '2', '2'],
      [false, '2', '2'],
    ]);
  });

  it('is asked for once when the one that the phone knew was closed for good', () => {
    localStorage.setItem('warehouse_id', '3');
    const guessed = vi.fn();
    phone.start();
    phone.cart.hasGuessedWarehouse.subscribe(guessed);
    phone.miss('GET', 'store/warehouse/3');
    phone.answerStores();
    // Would answer a second request for the list; the guess must still be announced just once.
    phone.answerStores();
    expect(guessed.mock.calls).toEqual([[true]]);
  });

  it('stays the old one when the server refuses the new', () => {
    phone.startWithLine();
    // The refusal reaches the caller too; without an error handler RxJS would report it as
    // unhandled. The store is put on the cart only after a successful save, so '1' stays in both
    // places.
    phone.cart.setWarehouse(storeOf('2')).subscribe({ error: () => undefined });
    phone.take('PATCH', 'store/cart/5').flush(null, { status: 400, statusText: 'Refused' });
    expect([phone.cart.getWarehouseId(), localStorage.getItem('warehouse_id')]).toEqual(['1', '1']);
  });

  it('tells of a store that the cart was given on another phone', () => {
    phone.startWithLine();
    const heard = vi.fn();
    phone.cart.cartWarehouseChanged.subscribe(heard);
    phone.cart.updateCartFromDatabase().subscribe();
    const warehouse = { data: { type: 'Warehouse', id: '2' } };
    phone.take('GET', 'store/cart/5').flush({
      ...cartAnswer('5', {}, { warehouse }),
      included: [{ ...STORE, id: '2' }],
    });
    // The first true is replayed from startup, the second comes from the answer with store 2.
    expect(heard.mock.calls).toEqual([[true], [true]]);
    expect(localStorage.getItem('warehouse_id')).toBe('2');
  });

  it('is not replaced by the one that a page asks for, nor is a chosen address', () => {
    const shipping_address = { data: { type: 'Address', id: '4' } };
    phone.startWithLine({}, { shipping_address });
    phone.cart._warehouseSubject.next(storeOf('2'));
    expect(phone.asked('PATCH', 'store/cart/5')).toHaveLength(0);

    phone.cart.getCart()!.warehouse = null;
    expect(phone.cart.hasWarehouse()).toBe(false);
    phone.cart._warehouseSubject.next(storeOf('2'));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    // Sent only after the first save is answered. Shipping address 4 was chosen, so just the
    // billing address is filled in from store 2.
    const { relationships } = phone.take('PATCH', 'store/cart/5').request.body.data;
    expect(relationships).toEqual({ billing_address: { data: { type: 'Address', id: '12' } } });
  });

  it.each([
    {
      when: 'has chosen none',
      chosen: undefined,
      saved: [{ shipping_address: { data: { type: 'Address', id: '11' } } }],
    },
    { when: 'has chosen another', chosen: { data: { type: 'Address', id: '4' } }, saved: [] },
  ])('brings its address along in a chain of one store when the customer $when', ({ chosen, saved }) => {
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    phone.take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5', {}, { shipping_address: chosen }));
    const address = { data: { type: 'Address', id: '11' } };
    phone.take('GET', 'store/warehouse').flush({
      data: [{ ...STORE, relationships: { address } }],
      included: [{ type: 'Address', id: '11' }],
    });
    // Uses `asked`, not `take`, because in the second case no request is the right result.
    const sent = phone.asked('PATCH', 'store/cart/5').map(({ request }) => request.body.data.relationships);
    expect(sent).toEqual(saved);
  });
});
