/*
 * Checks how the phone recovers an order that was requested but never seen confirmed. The tests
 * put such requests into `localStorage` under `askedOrders`, sign a customer in or change the
 * cart, and answer the HTTP requests by hand. Announced order ids collect in `found`, while
 * `stored` reads back what the phone still remembers. The sequence matters: a sign-in starts the
 * search, so an entry written before it is looked up at once, and one written after it stays
 * untouched until a later step.
 */
import { cartList, pagination, TestPhone } from './phone.testing';

describe('An order whose answer never came', () => {
  const ASKED = { token: 't5', user: '2', since: '2026-05-04T12:00:00Z', total: 10 };
  const order = (id: string, time: string) => ({
    type: 'Order',
    id,
    attributes: { created: `2026-05-04T${time}:00Z` },
  });
  const BEFORE = order('7', '11:59');
  const OURS = order('8', '12:01');
  const LATER = order('9', '12:30');

  let phone: TestPhone;
  const found: string[] = [];
  const stored = () => JSON.parse(localStorage.getItem('askedOrders')!) as unknown;
  const start = (user: string) => {
    localStorage.setItem('askedOrders', JSON.stringify([ASKED]));
    // Makes t5 the current cart too. The search after the sign-in skips the current token, so the
    // cart is requested by the ordinary lookup alone.
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start(phone.user(user));
    phone.cart.lateOrders.subscribe(({ id }) => found.push(id));
  };
  // Pass the orders newest first, as the query sorts by `-id`: the search takes the last match as
  // the oldest.
  const answerOrders = (...orders: object[]) =>
    phone.take('GET', 'store/order').flush({ data: orders, meta: { pagination } });

  beforeEach(() => {
    vi.useFakeTimers();
    phone = new TestPhone();
    // The subscriptions push into this one array, so it is emptied rather than replaced.
    found.length = 0;
  });
  afterEach(() => vi.useRealTimers());

  it('is the first one since then, and comes before a new cart', () => {
    start('2');
    phone.miss('GET', 'store/cart/t5/by_token/');
    // No other cart may be requested while the search for the order is still open.
    expect(phone.asked('GET', 'store/cart')).toEqual([]);
    // `since` is 12:00, so 11:59 drops out; of 12:30 and 12:01 the last in the list wins, which is
    // order 8.
    answerOrders(LATER, OURS, BEFORE);
    expect(found).toEqual(['8']);
    phone.take('GET', 'store/cart').flush(cartList());
    expect(phone.cart.endWaitForOrder()).toBe(10);
    expect(stored()).toEqual([]);
  });

  it('is none when the cart has ended in another way', () => {
    start('2');
    phone.miss('GET', 'store/cart/t5/by_token/');
    answerOrders(BEFORE);
    expect([found, stored()]).toEqual([[], []]);
  });

  it('is looked for until the server says what became of the cart', () => {
    start('2');
    phone.take('GET', 'store/cart/t5/by_token/').flush(null, { status: 500, statusText: 'Broken' });
    vi.advanceTimersByTime(1000);
    phone.miss('GET', 'store/cart/t5/by_token/');
    // A failed search must not count as "no order", which would delete the entry. The phone starts
    // again from the cart instead.
    phone.take('GET', 'store/order').error(new ProgressEvent('error'));
    vi.advanceTimersByTime(2000);
    phone.miss('GET', 'store/cart/t5/by_token/');
    answerOrders(OURS);
    expect(found).toEqual(['8']);
  });

  it('is nothing to another customer', () => {
    start('3');
    phone.miss('GET', 'store/cart/t5/by_token/');
    expect(phone.asked('GET', 'store/order')).toEqual([]);
    expect(phone.cart.endWaitForOrder()).toBeUndefined();
    expect(stored()).toEqual([ASKED]);
  });

  it('is still known after another customer of this phone has ordered', () => {
    phone.startWithLine();
    phone.signIn(phone.user('3'));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    localStorage.setItem('askedOrders', JSON.stringify([ASKED]));
    phone.cart.placeOrder();
    phone.answerCart({ total: 10 });
    phone.take('GET', 'store/cart/5/complete_order/').flush({ data: order('9', '12:30') });
    phone.cart.endWaitForOrder();
    expect(stored()).toEqual([ASKED]);
  });

  it('is still known after the next cart of its customer was ordered, refused or seen', () => {
    const known = { ...ASKED, token: 't4', order: '8' };
    phone.startWithLine();
    phone.signIn(phone.user('2'));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    // Written after the sign-in, or the search would request order 8 at once.
    localStorage.setItem('askedOrders', JSON.stringify([known]));
    // Hides the outer `order` within this test. It returns the open request so that each attempt
    // can get its own answer, and the empty error handler keeps the refusal from surfacing as an
    // unhandled error.
    const order = () => {
      phone.cart.placeOrder().subscribe({ error: () => undefined });
      phone.answerCart({ total: 10 });
      return phone.take('GET', 'store/cart/5/complete_order/');
    };
    order().flush(null, { status: 400, statusText: 'Refused' });
    expect(stored()).toEqual([known]);
    phone.answerCart({ total: 10 });
    phone.take('GET', 'store/cart-item').flush({ data: [], meta: { pagination } });
    order().flush({ data: LATER });
    expect(stored()).toMatchObject([known, { token: 't5', order: '9' }]);
    expect(phone.cart.endWaitForOrder('9')).toBe(10);
    expect(stored()).toEqual([known]);
  });

  it('is not taken for that of a cart that was given up before', () => {
    phone.startWithLine();
    phone.signIn(phone.user('2'));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    phone.cart.lateOrders.subscribe(({ id }) => found.push(id));
    localStorage.setItem('askedOrders', JSON.stringify([{ ...ASKED, token: 't4' }]));
    phone.cart.placeOrder();
    phone.answerCart({ total: 10 });
    // Placing order 9 also adds it to `others` of the t4 entry, which has no order yet. Without
    // that, the search for t4 would accept it, as 12:30 is after `since`.
    phone.take('GET', 'store/cart/5/complete_order/').flush({ data: LATER });
    phone.cart.endWaitForOrder('9');
    phone.users.next(phone.user('2'));
    phone.miss('GET', 'store/cart/t4/by_token/');
    answerOrders(LATER, BEFORE);
    expect([found, stored()]).toEqual([[], []]);
  });

  it('is found beside others, whether or not its answer came', () => {
    localStorage.setItem(
      'askedOrders',
      JSON.stringify([
        { ...ASKED, token: 't3', order: '7' },
        { ...ASKED, token: 't4' },
        { ...ASKED, token: 't6', order: '6' },
      ]),
    );
    localStorage.setItem('auth_app_token', `h.${btoa('{"user_id":2}')}.s`);
    phone.start(phone.user('2'));
    phone.cart.lateOrders.subscribe(({ id }) => found.push(id));
    // An order known by its id is read directly, without comparing its time with `since`; so 11:59
    // is accepted here.
    phone.take('GET', 'store/order/7').flush({ data: BEFORE });
    phone.miss('GET', 'store/cart/t4/by_token/');
    answerOrders(LATER, OURS, BEFORE);
    // The shop has deleted this one since.
    phone.miss('GET', 'store/order/6');
    expect(found).toEqual(['7', '8']);
    expect(stored()).toMatchObject([{ order: '7' }, { order: '8' }]);
  });

  it.each([
    { token: 't4', what: 'nothing to a cart with other goods', shown: [] },
    { token: 't5', what: 'shown while its cart is still the current one', shown: ['8'] },
  ])('is $what once it is known, but unseen', ({ token, shown }) => {
    // This cart has a line and the token t5. An unseen order is announced again only if the cart
    // is empty or has the order's own token.
    phone.startWithLine();
    phone.signIn(phone.user('2'));
    phone.cart.lateOrders.subscribe(({ id }) => found.push(id));
    localStorage.setItem('askedOrders', JSON.stringify([{ ...ASKED, token, order: '8' }]));
    phone.cart.showUnseenOrders();
    expect(found).toEqual(shown);
  });

  it('is found when the customer empties the cart that has become it', () => {
    phone.startWithLine();
    phone.signIn(phone.user('2'));
    phone.cart.lateOrders.subscribe(({ id }) => found.push(id));
    phone.take('PATCH', 'store/cart/5').flush({ data: { type: 'Cart', id: '5' } });
    localStorage.setItem('askedOrders', JSON.stringify([ASKED]));
    phone.cart.cleanCart();
    phone.miss('DELETE', 'store/cart/5');
    answerOrders(OURS);
    expect(found).toEqual(['8']);
  });
});
