import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import type { ErrorResponse } from '@qov/core/data';
import { AnalyticsService, AuthUserService, BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { ReplaySubject } from 'rxjs';
import { BookingSlotModel } from '../models/BookingSlot.model';
import type { CartItemModel } from '../models/CartItem.model';
import type { CartModel } from '../models/Cart.model';
import { PaymentMethodModel } from '../models/PaymentMethod.model';
import { ProductModel } from '../models/Product.model';
import { ShoppingCartService } from './shopping-cart.service';

const STORE = { type: 'Warehouse', id: '1', attributes: { name: 'Centro' } };
const NOT_FOUND = { errors: [{ status: '404', code: '404' }] };
const pagination = { count: 1, page: 1, pages: 1 };

const cartAnswer = (id: string, attributes: object = {}, relationships: object = {}) => ({
  data: {
    type: 'Cart',
    id,
    attributes: { token: `t${id}`, ...attributes },
    relationships: { warehouse: { data: { type: 'Warehouse', id: '1' } }, ...relationships },
  },
  included: [STORE],
});
const line = (id: string, product: string, quantity: number) => ({
  type: 'CartItem',
  id,
  attributes: { quantity },
  relationships: { product: { data: { type: 'Product', id: product } } },
});

describe('ShoppingCartService', () => {
  let users: ReplaySubject<UserModel | null>;
  let server: HttpTestingController;
  let store: BrevaneDataStore;
  let cart: ShoppingCartService;
  let lines: CartItemModel[];

  const path = (url: string) => decodeURIComponent(url.split('?')[0]).replace(/^\/?(api\/)?/, '');
  const asked = (method: string, wanted: string): TestRequest[] =>
    server.match((request) => request.method === method && path(request.url) === wanted);
  const take = (method: string, wanted: string): TestRequest => {
    const [request, ...more] = asked(method, wanted);
    if (!request || more.length) throw new Error(`${request ? more.length + 1 : 'No'} ${method} ${wanted}`);
    return request;
  };
  const answerReads = () => {
    for (const request of asked('GET', 'store/warehouse'))
      request.flush({ data: [STORE, { ...STORE, id: '2' }] });
  };

  const start = (user: UserModel | null = null) => {
    users.next(user);
    cart = TestBed.inject(ShoppingCartService);
    cart.cartItemsChanges.subscribe((items) => (lines = items));
  };
  /** A cart with two pieces of product 7 that the server knows. */
  const startWithLine = () => {
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    start();
    take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5'));
    answerReads();
    take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    for (const request of asked('GET', 'store/cart/t5/by_token/'))
      request.flush(cartAnswer('5', { total: 10 }));
  };
  const product = (id: string) => store.createRecord(ProductModel, { id });

  beforeEach(() => {
    vi.useFakeTimers();
    localStorage.clear();
    users = new ReplaySubject(1);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([]),
        { provide: AuthUserService, useValue: { userChanges: users } },
        { provide: QOVConfig, useValue: { getCoreConfig: async () => ({}) } },
        { provide: AnalyticsService, useValue: { reportException: vi.fn(), setClearSaleSessionId: vi.fn() } },
      ],
    });
    server = TestBed.inject(HttpTestingController);
    store = TestBed.inject(BrevaneDataStore);
  });
  afterEach(() => vi.useRealTimers());

  it('puts two products that are bought before the cart exists into one new cart', () => {
    localStorage.setItem('warehouse_id', '1');
    start();
    take('GET', 'store/warehouse/1').flush({ data: STORE });
    answerReads();
    cart.addToCart(product('7'));
    cart.addToCart(product('8'), 2);
    take('POST', 'store/cart').flush(cartAnswer('5'));
    take('POST', 'store/cart-item').flush({ data: line('70', '7', 1) });
    take('POST', 'store/cart-item').flush({ data: line('80', '8', 2) });
    expect(asked('POST', 'store/cart')).toHaveLength(0);
    expect(lines.map((item) => [item.product!.id, item.quantity])).toEqual([
      ['7', 1],
      ['8', 2],
    ]);
    expect(localStorage.getItem('_shoppingCart')).toBe('{"token":"t5"}');
  });

  it('returns to the old quantity when an increase is refused, and then sends the right one', () => {
    startWithLine();
    let failure: ErrorResponse | undefined;
    cart.increaseProductQty(lines[0]).subscribe({ error: (error) => (failure = error) });
    const refusal = { errors: [{ detail: 'Limite atingido' }] };
    take('PATCH', 'store/cart-item/70').flush(refusal, { status: 400, statusText: 'Refused' });
    expect(failure?.details).toEqual(['Limite atingido']);
    expect(lines[0].quantity).toBe(2);
    cart.increaseProductQty(lines[0]);
    expect(take('PATCH', 'store/cart-item/70').request.body.data.attributes).toEqual({ quantity: 3 });
  });

  it('reads the lines again after a lost answer, so that the next tap does not double the product', () => {
    startWithLine();
    cart.addToCart(product('8')).subscribe({ error: () => undefined });
    take('POST', 'store/cart-item').error(new ProgressEvent('error'));
    const bothLines = { data: [line('70', '7', 2), line('80', '8', 1)], meta: { pagination } };
    take('GET', 'store/cart-item').flush(bothLines);
    cart.addToCart(product('8'));
    expect(take('PATCH', 'store/cart-item/80').request.body.data.attributes).toEqual({ quantity: 2 });
  });

  it('asks again for an answer that a change has overtaken', () => {
    startWithLine();
    cart.updateCartFromDatabase().subscribe();
    const early = take('GET', 'store/cart/5');
    cart.applyVoucher('OI');
    take('PATCH', 'store/cart/5').flush(cartAnswer('5', { voucher_code: 'OI' }));
    early.flush(cartAnswer('5', { voucher_code: '' }));
    expect(cart.getCart()!.voucher_code).toBe('OI');
    for (const request of asked('GET', 'store/cart/5'))
      request.flush(cartAnswer('5', { voucher_code: 'OI' }));
    expect(cart.getCart()!.voucher_code).toBe('OI');
    expect(lines).toHaveLength(1);
  });

  it('tells of no lines before the server has, however often it is asked meanwhile', () => {
    const told = vi.fn();
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    start();
    cart.cartItemsChanges.subscribe(told);
    take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5'));
    take('GET', 'store/cart-item').flush(null, { status: 500, statusText: 'Broken' });
    cart.updateCartFromDatabase().subscribe();
    take('GET', 'store/cart/5').flush(cartAnswer('5'));
    asked('GET', 'store/cart-item');
    expect(told).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1000);
    take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    expect(lines).toHaveLength(1);
  });

  it('drops a stored token that is unknown and takes the open cart of the signed-in customer', () => {
    localStorage.setItem('_shoppingCart', '{"token":"old"}');
    start(store.createRecord(UserModel, { id: '9' }));
    take('GET', 'store/cart/old/by_token/').flush(NOT_FOUND, { status: 404, statusText: 'Not found' });
    expect(localStorage.getItem('_shoppingCart')).toBeNull();
    take('GET', 'store/cart').flush({
      ...cartAnswer('5'),
      data: [cartAnswer('5').data],
      meta: { pagination },
    });
    take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    expect([cart.getCart()!.id, lines.length]).toEqual(['5', 1]);
    expect(localStorage.getItem('_shoppingCart')).toBe('{"token":"t5"}');
  });

  it('keeps the token and makes no cart while the server cannot be reached', () => {
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    start();
    take('GET', 'store/cart/t5/by_token/').flush(null, { status: 503, statusText: 'Down' });
    expect([cart.initializing, cart.getCart()]).toEqual([true, undefined]);
    vi.advanceTimersByTime(1000);
    take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5'));
    expect([cart.initializing, cart.getCart()!.id]).toEqual([false, '5']);
    expect(asked('POST', 'store/cart')).toHaveLength(0);
  });

  it("gives a guest's full cart to who signs in, and an empty one up for the one that he left", () => {
    startWithLine();
    users.next(store.createRecord(UserModel, { id: '9', email: 'ana@example.org' }));
    const given = take('PATCH', 'store/cart/5').request.body.data;
    expect([given.attributes.email, given.relationships.user.data.id]).toEqual(['ana@example.org', '9']);
    expect(given.relationships.items).toBeUndefined();
  });

  describe('with an order', () => {
    const order = { data: { type: 'Order', id: '99' } };
    const place = () => {
      const placed: string[] = [];
      startWithLine();
      cart.getCart()!.payment_method = store.createRecord(PaymentMethodModel, { id: '3' });
      cart.placeOrder().subscribe(({ id }) => placed.push(id));
      cart.placeOrder().subscribe(({ id }) => placed.push(id));
      return placed;
    };

    it('places one order for a double tap and starts a new cart in the same store', () => {
      const placed = place();
      take('GET', 'store/cart/5/complete_order/').flush(order);
      expect(placed).toEqual(['99', '99']);
      vi.advanceTimersByTime(100);
      expect(asked('GET', 'store/cart/5/complete_order/')).toHaveLength(0);
      const next: CartModel = cart.getCart()!;
      expect([next.id, next.warehouse?.id, next.payment_method, lines]).toEqual([
        undefined,
        '1',
        undefined,
        [],
      ]);
      expect(localStorage.getItem('_shoppingCart')).toBeNull();
    });

    it('finds the order whose answer was lost', () => {
      const placed = place();
      take('GET', 'store/cart/5/complete_order/').error(new ProgressEvent('error'));
      take('GET', 'store/cart/t5/by_token/').flush(NOT_FOUND, { status: 404, statusText: 'Not found' });
      take('GET', 'store/order').flush({ data: [order.data], meta: { pagination } });
      expect(placed).toEqual(['99', '99']);
    });
  });

  it('gives a booked slot back when its deadline passes, counted from the last booking', () => {
    startWithLine();
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    const book = (minutes: number) => {
      cart.setBookingSlot(store.createRecord(BookingSlotModel, { id: String(minutes) }));
      const booking_deadline = new Date(Date.now() + minutes * 60_000).toISOString();
      take('PATCH', 'store/cart/5').flush(cartAnswer('5', { booking_deadline }));
      for (const request of asked('GET', 'store/cart/t5/by_token/'))
        request.flush(cartAnswer('5', { booking_deadline }));
    };
    book(5);
    book(10);
    vi.advanceTimersByTime(9 * 60_000);
    expect(cart.getCart()!.booking_slot!.id).toBe('10');
    vi.advanceTimersByTime(60_000);
    expect(take('PATCH', 'store/cart/5').request.body.data.relationships.booking_slot).toEqual({
      data: null,
    });
    expect(navigate).toHaveBeenCalledWith(['/', 'checkout', 'booking'], {
      queryParams: { deadlineReached: true },
    });
  });
});
