/*
 * Runs the cart service against Angular's HTTP test backend, so that a spec plays the server: it
 * starts an action, takes the request that this sends and flushes an answer. The constructor
 * empties localStorage and sets up the injector, but the service is created only in `start`, so
 * whatever it should find at startup must be stored between the two. The answer builders and the
 * request helpers share ids: cart 5 has token t5, which the stored cart and the `by_token` path
 * rely on.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import {
  addModels,
  AnalyticsService,
  AuthUserService,
  BrevaneDataStore,
  QOVConfig,
} from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { ReplaySubject } from 'rxjs';
import { CATALOG_MODELS, ProductModel } from '../../models/catalog-models';
import { ORDER_MODELS, type CartItemModel } from '../../models/order-models';
import { ShoppingCartService } from '../shopping-cart.service';

addModels(CATALOG_MODELS, ORDER_MODELS);

export const STORE = { type: 'Warehouse', id: '1', attributes: { name: 'Centro' } };
export const NOT_FOUND = { errors: [{ status: '404', code: '404' }] };
export const pagination = { count: 1, page: 1, pages: 1 };

/**
 * The token follows from the id: '5' gives 't5'. Both arguments are spread last, so they can
 * replace the token or the store. Only store 1 is included, so an answer with another store needs
 * its own `included`.
 */
export const cartAnswer = (id: string, attributes: object = {}, relationships: object = {}) => ({
  data: {
    type: 'Cart',
    id,
    attributes: { token: `t${id}`, ...attributes },
    relationships: { warehouse: { data: { type: 'Warehouse', id: '1' } }, ...relationships },
  },
  included: [STORE],
});

export const cartList = (...ids: string[]) => ({
  data: ids.map((id) => cartAnswer(id).data),
  included: [STORE],
  meta: { pagination },
});

export const line = (id: string, product: string, quantity: number) => ({
  type: 'CartItem',
  id,
  attributes: { quantity },
  relationships: { product: { data: { type: 'Product', id: product } } },
});

/**
 * Cuts the query and a leading `api/`, so '/api/store/cart/5?include=x' becomes 'store/cart/5'. A
 * slash at the end stays and must be part of the wanted path.
 */
const path = (url: string) => decodeURIComponent(url.split('?')[0]!).replace(/^\/?(api\/)?/, '');

/** The app's `ShoppingCartService` on one phone. The test answers its requests in place of the server. */
export class TestPhone {
  /**
   * Replays the last user, because `start` emits it before the service exists to subscribe.
   */
  readonly users = new ReplaySubject<UserModel | null>(1);
  readonly server: HttpTestingController;
  readonly store: BrevaneDataStore;
  cart!: ShoppingCartService;
  lines!: CartItemModel[];

  constructor(settings: object = {}) {
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideRouter([]),
        { provide: AuthUserService, useValue: { userChanges: this.users } },
        { provide: QOVConfig, useValue: { getCoreConfig: async () => settings } },
        { provide: AnalyticsService, useValue: { reportException() {}, setClearSaleSessionId() {} } },
      ],
    });
    this.server = TestBed.inject(HttpTestingController);
    this.store = TestBed.inject(BrevaneDataStore);
  }

  /**
   * `match` also removes what it returns from the open requests, so a second call finds only
   * requests sent since.
   */
  asked(method: string, wanted: string): TestRequest[] {
    return this.server.match((request) => request.method === method && path(request.url) === wanted);
  }

  /**
   * Insists on exactly one open request. None or several throw, for example '2 PATCH
   * store/cart/5', which exposes a request sent twice.
   */
  take(method: string, wanted: string): TestRequest {
    const [request, ...more] = this.asked(method, wanted);
    if (!request || more.length) throw new Error(`${request ? more.length + 1 : 'No'} ${method} ${wanted}`);
    return request;
  }

  /**
   * Unlike `take`, this accepts that no request is open, and answers several alike.
   */
  answerStores(): void {
    const answer = { data: [STORE, { ...STORE, id: '2' }] };
    for (const request of this.asked('GET', 'store/warehouse')) request.flush(answer);
  }

  start(user: UserModel | null = null): void {
    this.users.next(user);
    this.cart = TestBed.inject(ShoppingCartService);
    this.cart.cartItemsChanges.subscribe((items) => (this.lines = items));
  }

  /** A user signs in who has these carts from earlier visits. */
  signIn(user: UserModel, ...left: string[]): void {
    // Needs `start` first: the list of carts is expected as soon as the running service hears of
    // the user.
    this.users.next(user);
    this.take('GET', 'store/cart').flush(cartList(...left));
  }

  /** A visitor without an account who has chosen store 1 and has no cart on the server. */
  startEmpty(): void {
    localStorage.setItem('warehouse_id', '1');
    this.start();
    this.take('GET', 'store/warehouse/1').flush({ data: STORE });
    this.answerStores();
  }

  /** A cart that the server knows, with two pieces of product 7. */
  startWithLine(attributes: object = {}, relationships: object = {}): void {
    // Must be stored before `start`; the token in it makes the service ask for the cart by token,
    // which `answerCart` then answers.
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    this.start();
    this.answerCart({ total: 10, ...attributes }, relationships);
    this.answerStores();
    this.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
  }

  answerCart(attributes: object = {}, relationships: object = {}): void {
    this.take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5', attributes, relationships));
  }

  /** Answers a request with 404, as the server does for a record that is gone. */
  miss(method: string, wanted: string): void {
    this.take(method, wanted).flush(NOT_FOUND, { status: 404, statusText: 'Not found' });
  }

  product(id: string): ProductModel {
    return this.store.createRecord(ProductModel, { id });
  }

  user(id: string): UserModel {
    return this.store.createRecord(UserModel, { id, email: `${id}@example.org` });
  }
}
