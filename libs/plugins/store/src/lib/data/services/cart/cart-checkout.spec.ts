/*
 * Drives the checkout of a cart on a simulated phone: the tests act as the customer through
 * `phone.cart` and as the server by answering its requests. Placing an order first sends again
 * what is in doubt, then reads the cart by its token and compares it with what the customer saw,
 * and only then asks for `complete_order`. The tests answer in that order, so moving a step breaks
 * them. Others run the fake clock to the deadline of a booked slot, or check the next page and the
 * limits of the subtotal.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { AddressModel, timeUntil, type ErrorResponse } from '@qov/core/data';
import type { MockInstance } from 'vitest';
import { BookingSlotModel } from '../../models/BookingSlot.model';
import type { CartModel } from '../../models/Cart.model';
import { ShippingMethodModel } from '../../models/ShippingMethod.model';
import { PaymentMethodModel } from '../../models/PaymentMethod.model';
import type { NextStep } from './checkout-steps';
import { cartAnswer, line, pagination, TestPhone } from './phone.testing';

describe('The checkout of a cart', () => {
  let phone: TestPhone;
  let step: NextStep | undefined;
  // Clears `step` first, so undefined means that no route has come yet. The subscription stays
  // open, and a route that waits for a request still lands in `step` later.
  const nextStep = () => {
    step = undefined;
    phone.cart.getCheckoutNextStepRoute().subscribe((next) => (step = next));
    return step;
  };
  beforeEach(() => {
    // The clock is faked before the phone exists, so that whatever the cart times from its start
    // runs on the fake clock.
    vi.useFakeTimers();
    phone = new TestPhone();
  });
  afterEach(() => vi.useRealTimers());

  describe('with an order', () => {
    const order99 = { data: { type: 'Order', id: '99' } };
    const payment_method = { data: { type: 'PaymentMethod', id: '3' } };
    // Orders twice before the server has answered anything, then answers the one reading of the
    // cart. The request for `complete_order` stays open, so each test decides how the order ends.
    // `placed` gets one id for each caller that hears of the order.
    const place = () => {
      const placed: string[] = [];
      phone.startWithLine({}, { payment_method });
      phone.cart.placeOrder().subscribe(({ id }) => placed.push(id));
      phone.cart.placeOrder().subscribe(({ id }) => placed.push(id));
      phone.answerCart({ total: 10 }, { payment_method });
      return placed;
    };

    it('places one order for a double tap and starts a new cart in the same store', () => {
      const placed = place();
      phone.take('GET', 'store/cart/5/complete_order/').flush(order99);
      // Both taps hear of the same order, though only one request was answered.
      expect(placed).toEqual(['99', '99']);
      vi.advanceTimersByTime(100);
      expect(phone.asked('GET', 'store/cart/5/complete_order/')).toHaveLength(0);
      // Only the store is carried over: the next cart has no id until something is put into it,
      // and neither payment nor lines of the ordered one.
      const next: CartModel = phone.cart.getCart()!;
      expect([next.id, next.warehouse?.id, next.payment_method, phone.lines]).toEqual([
        undefined,
        '1',
        undefined,
        [],
      ]);
      expect(localStorage.getItem('_shoppingCart')).toBeNull();
    });

    it('places no order without a note whose request was lost, but sends the note again', () => {
      phone.startWithLine({}, { payment_method });
      phone.cart.writeNotes(phone.lines[0]!, 'em cubos');
      phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
      const fail = vi.fn();
      phone.cart.placeOrder().subscribe({ error: fail });
      // Ordering sends the lost note once more. As this fails too, the order ends with an error
      // that names the note, before the cart is even read.
      phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
      expect(fail.mock.calls).toMatchObject([[{ message: expect.stringContaining('observação') as string }]]);
      // Nobody subscribes here, and the order must go its way all the same.
      phone.cart.placeOrder();
      phone.take('PATCH', 'store/cart-item/70').flush({ data: { type: 'CartItem', id: '70' } });
      phone.answerCart({ total: 10 }, { payment_method });
      phone.take('GET', 'store/cart/5/complete_order/').flush(order99);
    });

    it('waits for no note whose line is gone', () => {
      phone.startWithLine({}, { payment_method });
      phone.cart.writeNotes(phone.lines[0]!, 'em cubos');
      phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
      phone.cart.loadCartResources();
      phone.take('GET', 'store/cart-item').flush({ data: [line('80', '8', 1)], meta: { pagination } });
      phone.cart.placeOrder();
      // The note is still tried again, but its failure no longer stops the order, since the cart
      // has no such line any more.
      phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
      phone.answerCart({ total: 10 }, { payment_method });
      phone.take('GET', 'store/cart/5/complete_order/').flush(order99);
    });

    // A `ProgressEvent` stands for a broken connection: the request may have reached the server,
    // so the order may exist although no answer came.
    const loseOrder = () =>
      phone.take('GET', 'store/cart/5/complete_order/').error(new ProgressEvent('error'));
    // A cart that its token no longer finds is the sign that it may have become an order.
    const missCart = () => phone.miss('GET', 'store/cart/t5/by_token/');
    // Answers the search for the newest order. Its time of creation matters: an order from before
    // the request can't have come from this cart.
    const answerNewest = (created: number) => {
      const attributes = { created: new Date(created).toISOString() };
      const newest = { ...order99.data, attributes };
      phone.take('GET', 'store/order').flush({ data: [newest], meta: { pagination } });
    };

    it.each([
      {
        when: 'its answer was lost',
        lose: () => {
          loseOrder();
          missCart();
        },
      },
      {
        when: 'the browser asked for it twice',
        // Here the server itself says that it doesn't know the cart, so the newest order is looked
        // up at once, without asking for the cart by its token.
        lose: () => phone.miss('GET', 'store/cart/5/complete_order/'),
      },
      {
        when: 'nothing could be found out until the customer ordered again',
        lose: (placed: string[]) => {
          loseOrder();
          phone.take('GET', 'store/cart/t5/by_token/').error(new ProgressEvent('error'));
          // The order that stands is now a minute older than the second attempt. It is found only
          // if its time is compared with that of the first request.
          vi.setSystemTime(Date.now() + 60_000);
          phone.cart.placeOrder().subscribe(({ id }) => placed.push(id));
          missCart();
        },
      },
      {
        when: 'a proxy answered in the place of the server until the customer ordered again',
        // Both 404 answers carry a page of HTML instead of an answer of the server, so they prove
        // nothing about the cart. Only the miss after the second attempt counts.
        lose: (placed: string[]) => {
          const answer = (wanted: string) =>
            phone.take('GET', wanted).flush('<h1>Not found</h1>', { status: 404, statusText: 'Not found' });
          answer('store/cart/5/complete_order/');
          answer('store/cart/t5/by_token/');
          phone.cart.placeOrder().subscribe(({ id }) => placed.push(id));
          missCart();
        },
      },
    ])('finds the order that stands although $when', ({ lose }) => {
      const placed = place();
      // Taken before `lose`, because one of the cases moves the clock on.
      const created = Date.now();
      lose(placed);
      answerNewest(created);
      // The number of callers differs between the cases, two or three, so only the presence of the
      // id is checked.
      expect(placed).toContain('99');
    });

    it('takes no former order for that of a cart that was emptied elsewhere', () => {
      phone.startWithLine();
      const told: string[] = [];
      const hear = ({ details }: ErrorResponse) => told.push(...details);
      phone.cart.placeOrder().subscribe({ error: hear });
      phone.answerCart({ total: 10 });
      phone.miss('GET', 'store/cart/5/complete_order/');
      // The newest order is a minute older than the request, so it is not taken for this cart's.
      // The cart is then looked up by its token, and as that is missing too, the customer is told
      // that it changed on another device.
      answerNewest(Date.now() - 60_000);
      missCart();
      expect(told).toEqual([expect.stringMatching(/mudou em outro aparelho/)]);
    });

    it('orders with the payment that the customer sees, whatever became of a lost choice', () => {
      phone.startWithLine();
      const pay = (id: string) =>
        phone.cart
          .setPaymentMethod(phone.store.createRecord(PaymentMethodModel, { id }), { creditCard_id: id })
          .subscribe({ error: () => undefined });
      // Payment 3 is confirmed by the server, while the answer to payment 4 is lost. The phone
      // goes back to showing 3, but the server may hold either.
      pay('3');
      phone
        .take('PATCH', 'store/cart/5')
        .flush(cartAnswer('5', { payment_method_extra_data: { creditCard_id: '3' } }));
      pay('4');
      phone.take('PATCH', 'store/cart/5').error(new ProgressEvent('error'));
      expect(phone.cart.getPaymentInfo().paymentMethod!.id).toBe('3');
      phone.cart.placeOrder();
      // Before the cart is read, the payment on the screen is sent again, with its extra data, so
      // that the server can't charge the lost choice 4.
      const confirmed = phone.take('PATCH', 'store/cart/5');
      const { attributes, relationships } = confirmed.request.body.data;
      expect([attributes.payment_method_extra_data, relationships.payment_method.data.id]).toEqual([
        { creditCard_id: '3' },
        '3',
      ]);
      confirmed.flush(cartAnswer('5'));
      const payment_method_extra_data = { creditCard_id: '3' };
      phone.answerCart({ total: 10, payment_method_extra_data }, { payment_method });
      phone.take('GET', 'store/cart/5/complete_order/').flush(order99);
    });

    it('orders only what the customer has seen: what has changed elsewhere is named first', () => {
      // The customer has seen a total of 163.10 and no slot. The server then answers 643.70 and
      // slot 8, so the first attempt must not order.
      phone.startWithLine({ total: 163.1 });
      const told: unknown[] = [];
      const order = () =>
        phone.cart.placeOrder().subscribe({
          next: ({ id }) => told.push(id),
          error: ({ details }: ErrorResponse) => told.push(...details),
        });
      order();
      const booking_slot = { data: { type: 'BookingSlot', id: '8' } };
      phone.answerCart({ total: 643.7 }, { booking_slot });
      // One message names both changes, the slot before the total. `[^]*` also spans line breaks,
      // and `\s` also matches the no-break space that can follow a currency sign.
      expect(told).toEqual([expect.stringMatching(/Horário[^]*R\$\s643,70/)]);
      expect(phone.cart.getCart()!.total).toBe(643.7);
      // The cart has taken over the server's values, so the second attempt compares 643.70 with
      // 643.70 and goes through.
      order();
      phone.answerCart({ total: 643.7 }, { booking_slot });
      phone.take('GET', 'store/cart/5/complete_order/').flush(order99);
      expect(told[1]).toBe('99');
    });

    // The id of an address doesn't decide, its content does: the same id 3 with number 12 instead
    // of 10 is a change, while id 4 with equal fields is none.
    it.each([
      { now: 'with another number', id: '3', number: '12', outcome: [expect.stringMatching(/Endereço/)] },
      { now: 'as another record of the same place', id: '4', number: '10', outcome: ['99'] },
    ])('goes by what the address says where the server has it $now', ({ id, number, outcome }) => {
      phone.startWithLine();
      const home = { street_address_1: 'Rua <b>', number: '10', street_address_2: null, city: 'Recife' };
      phone.cart.getCart()!.shipping_address = phone.store.createRecord(AddressModel, { id: '3', ...home });
      const told: unknown[] = [];
      phone.cart.placeOrder().subscribe({
        next: (order) => told.push(order.id),
        error: ({ details }: ErrorResponse) => told.push(...details),
      });
      // The second line of the street is empty text here but null on the phone, and this must not
      // count as a difference.
      const held = { type: 'Address', id, attributes: { ...home, street_address_2: '', number } };
      const answer = cartAnswer('5', { total: 10 }, { shipping_address: { data: { type: 'Address', id } } });
      phone.take('GET', 'store/cart/t5/by_token/').flush({ ...answer, included: [...answer.included, held] });
      // A loop, because the first case must send no such request and the second sends one.
      for (const asked of phone.asked('GET', 'store/cart/5/complete_order/')) asked.flush(order99);
      expect(told).toEqual(outcome);
    });

    it('shows what the cart comes to once an order was refused, as for a voucher that has ended', () => {
      place();
      phone.take('GET', 'store/cart/5/complete_order/').flush(null, { status: 400, statusText: 'Refused' });
      // The refusal makes the cart be read again, and the new total of 12 replaces the 10 that the
      // customer saw.
      phone.answerCart({ total: 12 });
      expect(phone.cart.getCart()!.total).toBe(12);
    });

    it('puts what is bought meanwhile into the next cart', () => {
      place();
      phone.cart.addToCart(phone.product('8'));
      phone.take('GET', 'store/cart/5/complete_order/').flush(order99);
      vi.advanceTimersByTime(100);
      // The purchase has waited for the order to end. Only now is a new cart created, and the line
      // must name its id 6, not the ordered cart 5.
      phone.take('POST', 'store/cart').flush(cartAnswer('6'));
      const { cart, product } = phone.take('POST', 'store/cart-item').request.body.data.relationships;
      expect([cart.data.id, product.data.id]).toEqual(['6', '8']);
    });
  });

  describe('with a booked slot', () => {
    const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();
    // Books a slot whose id is the number of minutes until its deadline, and answers both the
    // change and the reading of the cart that follows it.
    const book = (minutes: number) => {
      phone.cart.setBookingSlot(phone.store.createRecord(BookingSlotModel, { id: String(minutes) }));
      const booking_deadline = inMinutes(minutes);
      phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5', { booking_deadline }));
      phone.answerCart({ booking_deadline });
    };
    // The relationship must be sent as an explicit null, since a field left out of a PATCH would
    // leave the slot booked.
    const expectRelease = () =>
      expect(phone.take('PATCH', 'store/cart/5').request.body.data.relationships.booking_slot).toEqual({
        data: null,
      });
    let navigate: MockInstance<Router['navigate']>;
    beforeEach(() => {
      // Replaced so that being sent back to the booking page is only recorded and no page is
      // loaded.
      navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    });

    it('gives it back when its deadline passes, counted from the last booking', () => {
      phone.startWithLine();
      book(5);
      book(10);
      // Nine minutes are past the first deadline but not the second, so a timer left from the
      // first booking would have released slot 10 by now.
      vi.advanceTimersByTime(9 * 60_000);
      expect(phone.cart.getCart()!.booking_slot!.id).toBe('10');
      vi.advanceTimersByTime(60_000);
      expectRelease();
      expect(navigate).toHaveBeenCalledWith(['/', 'checkout', 'booking'], {
        queryParams: { deadlineReached: true },
      });
    });

    it.each([
      { when: 'it is booked', isLost: true },
      { when: 'it is being ordered', isLost: false },
    ])('gives it back when the phone wakes after its deadline: $isLost, when $when', ({ isLost }) => {
      phone.startWithLine();
      book(5);
      if (!isLost) phone.cart.placeOrder();
      // The clock goes on, but no timer.
      vi.setSystemTime(Date.now() + 20 * 60_000);
      // This is the event that a page gets when it comes back to the front. The cart must compare
      // the clock with the deadline then, since its timer has not fired.
      document.dispatchEvent(new Event('visibilitychange'));
      vi.advanceTimersByTime(1);
      if (isLost) expectRelease();
      // While an order is under way the slot belongs to it, so passing the deadline must not send
      // the customer back.
      expect(navigate).toHaveBeenCalledTimes(isLost ? 1 : 0);
    });

    it('goes by the clock of the server, also after a restart', () => {
      phone.startWithLine();
      const fast = 15 * 60_000;
      const now = new Date(Date.now() - fast).toISOString();
      phone.cart.setBookingSlot(phone.store.createRecord(BookingSlotModel, { id: '8' }));
      // The phone is 15 minutes fast. A deadline 5 minutes ago by its clock is therefore 10
      // minutes ahead for the server, whose own time is read from `updated`.
      const times = { updated: now, booking_deadline: inMinutes(-5) };
      phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5', times));
      phone.answerCart(times);
      vi.advanceTimersByTime(9 * 60_000);
      expect(phone.cart.getCart()!.booking_slot!.id).toBe('8');
      // After 9 of the 10 minutes one is left, although the phone's own clock has long passed the
      // deadline.
      expect(timeUntil(new Date(times.booking_deadline))).toBe(60_000);
      vi.advanceTimersByTime(60_000);
      expectRelease();
    });

    it('learns the clock of the server when the cart is created', () => {
      phone.startEmpty();
      phone.cart.addToCart(phone.product('7'));
      const updated = inMinutes(-15);
      phone.take('POST', 'store/cart').flush(cartAnswer('5', { updated }));
      // The server's time just now is 0 ms away, although the phone's clock is 15 minutes ahead of
      // it.
      expect(timeUntil(new Date(updated))).toBe(0);
    });

    it('forgets it with the shipping method that it belongs to, as a payment that does not go with the new one', () => {
      phone.startWithLine();
      book(5);
      // This payment goes only with delivery, so choosing pickup has to drop it along with the
      // slot.
      const atTheDoor = { id: '4', shipping_methods_allowed: 'delivery' } as const;
      phone.cart.getCart()!.payment_method = phone.store.createRecord(PaymentMethodModel, atTheDoor);
      const pickup = { id: '2', method_type: 'pickup' } as const;
      phone.cart.setShippingMethod(phone.store.createRecord(ShippingMethodModel, pickup));
      phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5'));
      const { booking_slot, booking_deadline, payment_method } = phone.cart.getCart()!;
      expect([booking_slot, booking_deadline, payment_method]).toEqual([null, undefined, null]);
      // Runs past the old deadline to show that its timer went with the slot.
      vi.advanceTimersByTime(5 * 60_000);
      expect(navigate).not.toHaveBeenCalled();
    });

    it('gives it back also when nobody knows whether it was booked', () => {
      phone.startWithLine();
      phone.cart.setBookingSlot(phone.store.createRecord(BookingSlotModel, { id: '8' })).subscribe({
        error: () => undefined,
      });
      // The booking got no answer, so the server may hold the slot although the phone can't tell.
      // The reset therefore has to send the release anyway.
      phone.take('PATCH', 'store/cart/5').error(new ProgressEvent('error'));
      phone.cart.resetBookingSlot();
      expectRelease();
    });

    it('watches the deadline on after a refused order', () => {
      phone.startWithLine();
      book(5);
      phone.cart.placeOrder().subscribe({ error: () => undefined });
      // The id is the one that `book(5)` gave the slot. With another one the cart would count as
      // changed, and the order would stop before it is refused.
      const booking_slot = { data: { type: 'BookingSlot', id: '5' } };
      phone.answerCart({ total: 10, booking_deadline: inMinutes(5) }, { booking_slot });
      phone.take('GET', 'store/cart/5/complete_order/').flush(null, { status: 400, statusText: 'Refused' });
      // The deadline isn't watched during an order, so a refusal has to start the watch again.
      vi.advanceTimersByTime(5 * 60_000);
      expectRelease();
    });

    it('watches the deadline again when the app restarts in the checkout', () => {
      // The address has to be in place before the cart starts, as a cart restored within the
      // checkout keeps its slot and its deadline.
      vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/checkout/review-order');
      const booking_slot = { data: { type: 'BookingSlot', id: '8' } };
      phone.startWithLine({ booking_deadline: inMinutes(5) }, { booking_slot });
      vi.advanceTimersByTime(5 * 60_000);
      expectRelease();
    });

    it('gives it back when the customer leaves while it is being booked', async () => {
      // This test needs real navigation, which the stub of `beforeEach` would swallow. The
      // wildcard route lets every address load without a page.
      navigate.mockRestore();
      const router = TestBed.inject(Router);
      router.resetConfig([{ path: '**', children: [] }]);
      phone.startWithLine();
      await router.navigateByUrl('/checkout/booking');
      phone.cart.setBookingSlot(phone.store.createRecord(BookingSlotModel, { id: '8' }));
      await router.navigateByUrl('/home');
      const booking = phone.take('PATCH', 'store/cart/5');
      // The customer has already left when the booking succeeds. The release has to follow this
      // answer, or the slot would stay booked for nobody.
      booking.flush(cartAnswer('5', { booking_deadline: inMinutes(5) }));
      expectRelease();
    });
  });

  it.each([
    { step: 'initial', page: 'select-shipping' },
    { step: 'select-shipping', page: 'booking' },
    { step: 'booking', page: 'select-payment' },
    { step: 'select-payment', page: 'review-order' },
    { step: 'review', page: 'review-order' },
  ])('leads a customer from $step to $page', ({ step, page }) => {
    // The `step` of the table hides the outer variable, so the test compares what `nextStep`
    // returns. The cart gets a user because a guest would be led to the sign-in, whatever the
    // step.
    phone.startWithLine();
    phone.cart.getCart()!.user = phone.user('9');
    phone.cart.setCheckoutStep(step);
    expect(nextStep()).toEqual({ route: ['checkout', page], options: {} });
  });

  it('leads a guest to the sign-in, and puts who is signed in on the cart first', () => {
    phone.startWithLine();
    expect(nextStep()).toEqual({
      route: ['auth', 'sign-in'],
      options: { queryParams: { redirect: '/checkout/select-shipping/' } },
    });

    phone.signIn(phone.user('9'));
    // Signing in already tries to put the user on the cart. The refusal leaves it without one, so
    // the checkout has to try again.
    phone.take('PATCH', 'store/cart/5').flush(null, { status: 400, statusText: 'Refused' });
    phone.cart.setCheckoutStep('booking');
    // No route may come before the server has accepted the user. After that the customer starts at
    // the shipping page, although the step was set to booking.
    expect(nextStep()).toBeUndefined();
    phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5'));
    // Reads `step` itself, since another call of `nextStep` would clear it and ask anew.
    expect(step).toEqual({ route: ['checkout', 'select-shipping'], options: {} });
  });

  // A subtotal exactly at the minimum breaks it: 50 fails and 50.01 passes. Limits and subtotals
  // may come as text and are compared as numbers, so "500.5" breaks "500". A maximum of "0" means
  // that there is none.
  it.each([
    { limits: { min_price_value: 50 }, subtotal: 50, broken: 'min' },
    { limits: { min_price_value: 50 }, subtotal: 50.01, broken: undefined },
    { limits: { max_price_value: '500' }, subtotal: '500.5', broken: 'max' },
    { limits: { max_price_value: '0' }, subtotal: 500, broken: undefined },
    { limits: {}, subtotal: 0.01, broken: undefined },
  ])('says $broken for $subtotal with the limits $limits', async ({ limits, subtotal, broken }) => {
    // The phone of `beforeEach` was built without these limits, so the test bed is reset before a
    // second one is made.
    TestBed.resetTestingModule();
    phone = new TestPhone(limits);
    phone.startWithLine({ subtotal });
    // The limits arrive through a promise. Without this pause they would not be set yet, and every
    // subtotal above 0 would pass.
    await Promise.resolve();
    expect([phone.cart.getMaxOrMin(), phone.cart.isValidCart()]).toEqual([broken, !broken]);
  });
});
