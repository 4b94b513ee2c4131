/*
 * Checks what the review page tells about a cart and what a tap on its last button leads to. A
 * test puts a cart into `carts` through `open`, taps with `order`, and then ends the request
 * through `placing`, so it decides when and how the server answers. `text` waits for the page to
 * settle before it reads it. The dialogs and mocks are shared by the tests: `beforeEach` empties
 * the dialog log, while a test that counts calls clears its mocks first.
 */
import { registerLocaleData } from '@angular/common';
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import pt from '@angular/common/locales/pt';
import { LOCALE_ID, signal } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { AddressModel, ErrorResponse } from '@qov/core/data';
import { AnalyticsService, BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import {
  BookingSlotModel,
  CartItemModel,
  CartModel,
  OrderModel,
  PaymentMethodModel,
  ShippingMethodModel,
  ShoppingCartService,
  WarehouseModel,
} from '@qov/plugins/store';
import { first, NEVER, ReplaySubject, Subject } from 'rxjs';
import { SessionEnd } from '../../../kit';
import { FakeDialogs } from '../../../kit/fake-dialogs.testing';
import { ReviewOrderPage } from './review-order.page';

// The currency pipe throws for the locale 'pt' unless its data is registered. With it, 5 reads as
// "R$ 5,00".
registerLocaleData(pt);

/**
 * Reaches the page as `legal_disclaimer` of the store settings below.
 */
const LEGAL = 'Produtos por peso variam.';
/**
 * Expected where the failure leaves open whether the server took the order.
 */
const NOT_CONFIRMED = 'A loja ainda não confirmou';

describe('The review of an order', () => {
  let page: ComponentFixture<ReviewOrderPage>;
  let carts: ReplaySubject<CartModel>;
  let placing: Subject<OrderModel>;
  const dialogs = new FakeDialogs();
  const navigateRoot = vi.fn(async () => true);
  const offerSignIn = vi.fn();
  const showUnseenOrders = vi.fn();

  // The defaults make a cart that passes the checks of `placeOrder`. `values` is spread last, so a
  // null there takes one of the choices away again.
  const create = (values: object) => {
    const store = TestBed.inject(BrevaneDataStore);
    const shipping_method = store.createRecord(ShippingMethodModel, { method_type: 'delivery' });
    const warehouse = store.createRecord(WarehouseModel, {});
    const items = [store.createRecord(CartItemModel, {})];
    const booking_slot = store.createRecord(BookingSlotModel, { day: new Date() });
    const payment_method = store.createRecord(PaymentMethodModel, {});
    const shipping_address = store.createRecord(AddressModel, { user: store.createRecord(UserModel) });
    const choices = { shipping_method, shipping_address, warehouse, booking_slot, payment_method };
    return store.createRecord(CartModel, { total: 10, items, ...choices, ...values });
  };
  // Collapsing the white space also turns the no-break space of a formatted amount into a plain
  // one, so the expected texts can be typed with ordinary spaces.
  const text = async () => {
    await page.whenStable();
    return (page.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ');
  };
  // The cart is emitted before the page exists; the replaying subject hands it over once the page
  // subscribes.
  const open = (values: object = {}) => {
    carts.next(create(values));
    page = TestBed.createComponent(ReviewOrderPage);
    return text();
  };
  const order = () => [...(page.nativeElement as HTMLElement).querySelectorAll('ion-button')].at(-1)!.click();

  beforeEach(() => {
    // Replays the latest cart, because `cartChanges` and `wholeCart` are subscribed to at
    // different times.
    carts = new ReplaySubject(1);
    // Renewed for each test: a subject that has failed or completed emits nothing more.
    placing = new Subject();
    dialogs.said.length = 0;
    localStorage.setItem('auth_app_token', `h.${btoa('{"user_id":2}')}.s`);
    const cart = {
      cartChanges: carts,
      // Completes after the cart of the moment, as the answer to a request does, while
      // `cartChanges` stays open.
      wholeCart: () => carts.pipe(first()),
      isValidCart: () => true,
      hasMergeNews: () => false,
      placeOrder: () => placing,
      setOrigin: () => NEVER,
      showUnseenOrders,
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideIonicAngular(),
        provideRouter([]),
        dialogs.provider,
        { provide: LOCALE_ID, useValue: 'pt' },
        { provide: AnalyticsService, useValue: { reportException() {} } },
        { provide: SessionEnd, useValue: { offerSignIn } },
        { provide: NavController, useValue: { navigateRoot } },
        {
          provide: QOVConfig,
          useValue: { storeSettings: signal({ legal_disclaimer: LEGAL }), getCoreConfig: async () => ({}) },
        },
        { provide: ShoppingCartService, useValue: cart },
      ],
    });
  });

  // A case may leave out `shown` or `hidden`. The default '' is part of every text, and the
  // default 'undefined' also catches a missing value that was printed. A discount of -5 shows as
  // 5, and a price of -1 as free. A null price means that the method does not deliver there, so
  // the fee is not shown at all.
  it.each([
    { cart: { discount: -5 }, shown: 'DescontoR$ 5,00' },
    { cart: { shipping_price: -1 }, shown: 'Taxa de EntregaGrátis' },
    { cart: { shipping_price: 9.9, shipping_address: null }, shown: 'Taxa de EntregaR$ 9,90' },
    { cart: { has_variable_weight: true }, shown: LEGAL },
    {
      cart: { payment_method_extra_data: { hold_extra: 20 } },
      shown: `${LEGAL}Faremos uma cobrança no valor de`,
    },
    {
      cart: { payment_method_extra_data: { hold_extra: 20, creditCard_id: '1' } },
      shown: 'Faremos uma cobrança em seu cartão',
    },
    { cart: { shipping_price: null }, hidden: 'Taxa de Entrega' },
    { cart: { discount: 0 }, hidden: 'Desconto' },
    { cart: { has_variable_weight: false }, hidden: LEGAL },
  ])('tells for $cart: $shown, not $hidden', async ({ cart, shown = '', hidden = 'undefined' }) => {
    const told = await open(cart);
    expect(told).toContain(shown);
    expect(told).not.toContain(hidden);
  });

  // A refusal with reasons is told in a dialog, and its details are joined: A and B give "A, B". A
  // deadlock or a status of 0 gives the customer no reason, only the note that the order is
  // unconfirmed. With `cart_gone` the page leaves for the cart even though the customer has not
  // asked for it.
  it.each([
    { failure: new ErrorResponse(400, [{ detail: 'A' }, { detail: 'B' }]), said: ['Ops.: A, B'] },
    {
      failure: new ErrorResponse(400, [{ detail: 'A' }]),
      said: ['Ops.: A'],
      wantsCart: true,
      left: '/home/cart',
    },
    { failure: new ErrorResponse(500, [{ detail: 'Deadlock found' }]), shown: NOT_CONFIRMED },
    { failure: new ErrorResponse(0), shown: NOT_CONFIRMED },
    { failure: new ErrorResponse(401, [{ detail: 'Token' }]), isSignedOut: true },
    {
      failure: new ErrorResponse(404, [{ code: 'cart_gone', detail: 'C' }]),
      said: ['Ops.: C'],
      left: '/home/cart',
    },
  ])(
    'answers to $failure',
    async ({ failure, said = [], shown = '', isSignedOut = false, wantsCart, left }) => {
      // Set in every case, so that the answer of the case before does not linger. Undefined counts
      // as a "no".
      dialogs.answer = wantsCart;
      navigateRoot.mockClear();
      offerSignIn.mockClear();
      await open();
      order();
      // A failed subject also passes its error to later subscribers, so the failure arrives even
      // if the page subscribes only after this line.
      placing.error(failure);
      expect(await text()).toContain(shown);
      expect(dialogs.said).toEqual(['Finalizando sua compra', ...said]);
      expect(offerSignIn).toHaveBeenCalledTimes(Number(isSignedOut));
      expect(navigateRoot.mock.calls).toEqual(left ? [[left, { replaceUrl: true }]] : []);
    },
  );

  // The first navigation resolves to false, which makes the page call `showUnseenOrders`. The
  // second tap finds `isPlacing` set and does nothing, hence the single message.
  it('leaves the cart after the order alone, and leads to the order from then on', async () => {
    navigateRoot.mockClear();
    // A "back" cuts off the first way there.
    navigateRoot.mockResolvedValueOnce(false);
    await open({ total: 47.7 });
    order();
    order();
    placing.next(TestBed.inject(BrevaneDataStore).createRecord(OrderModel, { id: '9' }));
    placing.complete();
    // The customer's next cart. `orderId` is set by now, so `takeWhile` ends the page's stream
    // here and the total stays at 47,70.
    carts.next(create({ total: 0 }));
    expect(await text()).toContain('TotalR$ 47,70');
    expect(await text()).not.toContain('Finalizar Compra');
    // The last button now leads to the order: this tap adds a second navigation but no second
    // message. That navigation succeeds, so `showUnseenOrders` stays at one call.
    order();
    expect(dialogs.said).toEqual(['Finalizando sua compra']);
    const shown = [['/checkout/order-success', '9'], expect.anything()];
    expect(navigateRoot.mock.calls).toEqual([shown, shown]);
    expect(showUnseenOrders).toHaveBeenCalledOnce();
  });

  // Each cart fails one check of `placeOrder`. In the last, cash of 50 no longer covers a total of
  // 50.01. The log holds nothing but the step's title, which shows that no order was sent.
  it.each([
    { cart: { shipping_address: null }, asked: 'Método de entrega' },
    { cart: { booking_slot: null }, asked: 'Dia e horário' },
    { cart: { payment_method: null }, asked: 'Pagamento' },
    { cart: { total: 50.01, payment_method_extra_data: { change: 50 } }, asked: 'Pagamento' },
  ])('asks for $asked before it orders $cart', async ({ cart, asked }) => {
    await open(cart);
    order();
    expect(dialogs.said).toEqual([asked]);
  });

  it('never shows one cart and orders another', async () => {
    await open({ total: 47.7 });
    // The cart on the screen is no longer the current one, so the review has to load again before
    // it shows a total.
    carts.next(create({ total: 12 }));
    expect(await text()).toContain('TotalR$ 12,00');
  });
});
