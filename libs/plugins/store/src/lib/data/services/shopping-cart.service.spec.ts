/*
 * Plays a phone against a server whose answers the test gives by hand: a test taps, signs in or
 * restarts through `phone`, takes the requests that follow, and flushes an answer, a refusal or a
 * lost connection. The order of these steps is what is tested, since answers may come late, twice
 * or not at all. The clock is faked, so repeated requests go out when a test moves the time. What
 * outlives a restart is in `localStorage`: the cart's token and the purchases on their way.
 * Expectations compare what the customer sees with what was sent.
 */
import { TestBed } from '@angular/core/testing';
import { AddressModel, type ErrorResponse } from '@qov/core/data';
import { AnalyticsService } from '@qov/core/services';
import { OriginModel } from '../models/Origin.model';
import { PaymentMethodModel } from '../models/PaymentMethod.model';
import { cartAnswer, cartList, line, NOT_FOUND, pagination, TestPhone } from './cart/phone.testing';
import { WantedAmounts } from './cart/wanted-amounts';

describe('ShoppingCartService', () => {
  let phone: TestPhone;
  beforeEach(() => {
    // Comes before the phone is made, so that timers which the app starts on creation also run on
    // the fake clock.
    vi.useFakeTimers();
    phone = new TestPhone();
  });
  afterEach(() => vi.useRealTimers());

  it('puts two products that are bought before the cart exists into one new cart', () => {
    phone.startEmpty();
    // Neither product can be sent yet, as a line needs the id of a cart: both have to wait for the
    // same POST.
    phone.cart.addToCart(phone.product('7'));
    phone.cart.addToCart(phone.product('8'), 2);
    phone.take('POST', 'store/cart').flush(cartAnswer('5'));
    phone.take('POST', 'store/cart-item').flush({ data: line('70', '7', 1) });
    phone.take('POST', 'store/cart-item').flush({ data: line('80', '8', 2) });
    expect(phone.asked('POST', 'store/cart')).toHaveLength(0);
    expect(phone.lines.map((item) => [item.product!.id, item.quantity])).toEqual([
      ['7', 1],
      ['8', 2],
    ]);
    // The answer for cart 5 carries the token "t5", by which the next start finds this cart again.
    expect(localStorage.getItem('_shoppingCart')).toBe('{"token":"t5"}');
  });

  it('returns to the old quantity when an increase is refused, and then sends the right one', () => {
    phone.startWithLine();
    let failure: ErrorResponse | undefined;
    phone.cart.increaseProductQty(phone.lines[0]!).subscribe({ error: (error) => (failure = error) });
    const refusal = { errors: [{ detail: 'Limite atingido' }] };
    phone.take('PATCH', 'store/cart-item/70').flush(refusal, { status: 400, statusText: 'Refused' });
    expect(failure?.details).toEqual(['Limite atingido']);
    // The line started with 2, so the refused 3 must be gone from the screen.
    expect(phone.lines[0]!.quantity).toBe(2);
    phone.cart.increaseProductQty(phone.lines[0]!);
    // 3 and not 4: the refused tap must not stay in the amount on which the next one builds.
    expect(phone.take('PATCH', 'store/cart-item/70').request.body.data.attributes).toEqual({ quantity: 3 });
  });

  it('reads the lines again after a lost answer, so that the next tap does not double the product', () => {
    phone.startWithLine();
    // The empty handler is needed: RxJS throws an error that nobody handles later, outside of the
    // subscription.
    phone.cart.addToCart(phone.product('8')).subscribe({ error: () => undefined });
    phone.take('POST', 'store/cart-item').error(new ProgressEvent('error'));
    // Here the server did add product 8 although its answer was lost, which the phone can learn
    // from the lines alone.
    const bothLines = { data: [line('70', '7', 2), line('80', '8', 1)], meta: { pagination } };
    phone.take('GET', 'store/cart-item').flush(bothLines);
    phone.cart.addToCart(phone.product('8'));
    // Changes the line that was found to 1 + 1 = 2, where another POST would have bought the
    // product anew.
    expect(phone.take('PATCH', 'store/cart-item/80').request.body.data.attributes).toEqual({ quantity: 2 });
  });

  it('reports a lost answer only once the lines show whether the change was made', () => {
    phone.startWithLine();
    const quantities: unknown[] = [];
    // Notes the amount at the very moment of the error, to show what a customer sees together with
    // the message.
    const noteQuantity = () => quantities.push(phone.lines[0]!.quantity);
    phone.cart.increaseProductQty(phone.lines[0]!).subscribe({ error: noteQuantity });
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    // After a lost connection the amount may be 2 or 3, so nothing is reported before the lines
    // are read.
    expect(quantities).toEqual([]);
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 3)], meta: { pagination } });
    expect(quantities).toEqual([3]);
    phone.cart.increaseProductQty(phone.lines[0]!).subscribe({ error: noteQuantity });
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    // This time the lines do not come: after three seconds the error is reported all the same,
    // with 3 as the last amount that the server has confirmed.
    vi.advanceTimersByTime(3000);
    expect(quantities).toEqual([3, 3]);
  });

  // Injects anew at each call, because `restartAfterTap` replaces the injector and with it the
  // instance.
  const wanted = () => TestBed.inject(WantedAmounts).changeOf('7');

  /** Restarts the app while a tap on product 7, of which the cart held this amount, is on its way to the server. */
  const restartAfterTap = (amount: number) => {
    // Made by hand, since `inject` would return the instance of this tab; both share one
    // `localStorage`.
    const otherTab = TestBed.runInInjectionContext(() => new WantedAmounts());
    TestBed.inject(WantedAmounts).startSending('7', amount, 1);
    // When the other tab finishes its own purchase, it must not remove the stored one of product
    // 7.
    otherTab.end('8', otherTab.startSending('8', 0, 1));
    // Holds the storage as it is at the moment of the restart, whatever taking down the old app
    // and making the new phone do to it.
    const stored = { ...localStorage };
    TestBed.resetTestingModule();
    phone = new TestPhone();
    Object.assign(localStorage, stored);
  };

  const answerLines = (quantity: number) => {
    // An amount of 0 is a cart without the line, not a line with amount 0.
    const data = quantity ? [line('70', '7', quantity)] : [];
    phone.take('GET', 'store/cart-item').flush({ data, meta: { pagination } });
  };

  it.each([
    { held: 0, when: 'a purchase has arrived' },
    { held: 2, when: 'a change of its amount may yet arrive' },
  ])('shows a product as the cart holds it after a restart if $when', ({ held }) => {
    restartAfterTap(held);
    phone.startWithLine();
    // `startWithLine` brings a line with 2 of product 7. If the cart held 0 before, the purchase
    // has evidently arrived; if it held 2, the change is not sent a second time. In both cases
    // nothing may stay pending, in memory or in storage.
    expect(wanted()).toBeUndefined();
    expect(localStorage.getItem('sentPurchases')).toBeNull();
  });

  it('buys a product from before the restart until the server answers, each time only if the cart lacks it', () => {
    restartAfterTap(0);
    // With a stored token the app opens the cart from before the restart instead of starting
    // without one.
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    phone.answerCart({ total: 10 });
    phone.answerStores();
    answerLines(0);
    const isBought = () => phone.asked('POST', 'store/cart-item').length > 0;
    // The lines lack the product, but the request from before the restart may still arrive, so
    // buying at once could double it.
    expect(isBought()).toBe(false);
    // After five seconds the lines are read once more, and since they still lack the product, the
    // purchase goes out.
    vi.advanceTimersByTime(5000);
    answerLines(0);
    // A gateway that gives up does not tell whether the server behind it has stored the line, so
    // the lines decide again.
    phone.take('POST', 'store/cart-item').flush({}, { status: 504, statusText: 'Gateway Timeout' });
    answerLines(0);
    expect(wanted()?.isSending).toBe(true);
    // The next try also starts with the lines. They hold the product by now, so no further POST
    // may follow.
    vi.advanceTimersByTime(1000 + 5000);
    answerLines(1);
    expect(wanted()).toBeUndefined();
    vi.advanceTimersByTime(60_000);
    expect(isBought()).toBe(false);
  });

  it.each([
    { outcome: 'shows', ordered: ['7'], answer: { data: line('70', '7', 1) }, status: 201 },
    { outcome: 'has given up', ordered: [], answer: {}, status: 500 },
  ])('leads on once it $outcome a purchase that is on its way again', ({ ordered, answer, status }) => {
    // These steps repeat the test before up to the second POST, which stays unanswered until
    // `settleAmounts` is waiting for it.
    restartAfterTap(0);
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    phone.answerCart({ total: 10 });
    phone.answerStores();
    answerLines(0);
    vi.advanceTimersByTime(5000);
    answerLines(0);
    phone.take('POST', 'store/cart-item').flush({}, { status: 504, statusText: 'Gateway Timeout' });
    answerLines(0);
    vi.advanceTimersByTime(1000 + 5000);
    answerLines(0);
    const leadOn = vi.fn();
    phone.cart.settleAmounts().subscribe(leadOn);
    // The checkout must not open with a sum that the purchase could still change.
    expect(leadOn).not.toHaveBeenCalled();
    phone.take('POST', 'store/cart-item').flush(answer, { status, statusText: 'Answer' });
    // After the 500 the lines are read again to see what the cart holds; the 201 brings the line
    // itself.
    if (!ordered.length) answerLines(0);
    // True also after giving up: the lines on the screen are then those of the server, and nothing
    // is on its way.
    expect(leadOn).toHaveBeenCalledExactlyOnceWith(true);
    expect(phone.lines.map(({ product }) => product!.id)).toEqual(ordered);
    // Neither outcome may leave a timer that buys the product once more.
    vi.advanceTimersByTime(60_000);
    expect(phone.asked('POST', 'store/cart-item')).toHaveLength(0);
  });

  it.each([
    { when: 'the lines are read', act: () => undefined },
    {
      when: 'a change of another product reads the lines',
      act: () => {
        // Marks product 8 as being sent without a request behind it, so that the tap which follows
        // finds a change whose outcome is open.
        TestBed.inject(WantedAmounts).startSending('8', 0, 1);
        phone.cart.addToCart(phone.product('8'));
      },
    },
  ])('does not lead on with the amount of a change whose answer was lost when $when', ({ act }) => {
    phone.startWithLine();
    phone.cart.increaseProductQty(phone.lines[0]!).subscribe({ error: () => undefined });
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    // Long enough for the error to be reported without the lines, so the phone still does not know
    // whether it is 2 or 3.
    vi.advanceTimersByTime(3000);
    act();
    const leadOn = vi.fn();
    phone.cart.settleAmounts().subscribe(leadOn);
    expect(leadOn).not.toHaveBeenCalled();
    const answer = { data: [line('70', '7', 3)], meta: { pagination } };
    // More than one reading may be listed by now; the latest is the one whose answer counts.
    phone.asked('GET', 'store/cart-item').at(-1)!.flush(answer);
    // False keeps the customer in the cart: the 3 has just come from the server, after an error
    // was reported for it.
    expect(leadOn.mock.calls).toEqual([[false]]);
    // Forgets what is still marked as being sent, such as product 8, for which no answer will
    // come. The next call then has nothing to wait for and gives true.
    TestBed.inject(WantedAmounts).drop();
    phone.cart.settleAmounts().subscribe(leadOn);
    expect(leadOn.mock.calls).toEqual([[false], [true]]);
  });

  it('reports a purchase from before the restart as failing while the lines of the cart do not come', () => {
    restartAfterTap(0);
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    phone.answerCart({ total: 10 });
    phone.answerStores();
    answerLines(0);
    vi.advanceTimersByTime(5000);
    // Five seconds without an answer are still taken for a slow network; after ten the purchase
    // counts as failing.
    expect(phone.cart.isPurchaseFailing()).toBe(false);
    vi.advanceTimersByTime(5000);
    expect(phone.cart.isPurchaseFailing()).toBe(true);
    // A late answer still settles it: the line is there, so nothing has to be bought again.
    answerLines(1);
    expect(wanted()).toBeUndefined();
  });

  it('does not show a tap from before the restart to another customer', () => {
    restartAfterTap(0);
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    // The tap was made without a user, while this cart belongs to user 9, so the tap is dropped
    // and not bought for them.
    phone.answerCart({}, { user: { data: { type: 'User', id: '9' } } });
    expect(wanted()).toBeUndefined();
  });

  it('buys what a visitor had tapped before the cart existed', () => {
    restartAfterTap(0);
    phone.startEmpty();
    // The wait of five seconds applies here too, although there is no cart yet whose lines could
    // be read.
    vi.advanceTimersByTime(5000);
    phone.take('POST', 'store/cart').flush(cartAnswer('5'));
    const sent = phone.take('POST', 'store/cart-item');
    expect(sent.request.body.data).toMatchObject({
      attributes: { quantity: 1 },
      relationships: { product: { data: { id: '7' } } },
    });
    sent.flush({ data: line('70', '7', 1) });
    const leadOn = vi.fn();
    phone.cart.settleAmounts().subscribe(leadOn);
    // Nothing is pending after the answer, so the value comes during the subscription, without a
    // further request.
    expect(leadOn).toHaveBeenCalledExactlyOnceWith(true);
  });

  it('sends changes of different products, and removals, at once while the app is in the background', () => {
    phone.startWithLine();
    const quantities = () =>
      phone.asked('POST', 'store/cart-item').map(({ request }) => request.body.data.attributes.quantity);
    for (const [product, quantity] of [
      ['8', 1],
      ['9', 2],
      ['8', 3],
    ] as const)
      phone.cart.addToCart(phone.product(product), quantity);
    // In the foreground the changes go out one after the other: product 9 and the second change of
    // product 8 wait for the first answer.
    expect(quantities()).toEqual([1]);
    // The getter is replaced and the event sent by hand, since the test page does not go into the
    // background by itself.
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    document.dispatchEvent(new Event('visibilitychange'));
    phone.cart.addToCart(phone.product('10'), 4);
    // The 2 of product 9 is released by the event and the 4 of product 10 goes out at once. The 3
    // is missing: a second change of product 8 still waits for the answer to its first.
    expect(quantities()).toEqual([2, 4]);
    phone.cart.increaseProductQty(phone.lines[0]!);
    phone.cart.removeFromCart(phone.lines[0]!);
    // The removal does not wait for the answer to the increase of the same line.
    expect(phone.asked('DELETE', 'store/cart-item/70')).toHaveLength(1);
    // The replaced `hidden` would otherwise stay in place for the tests that follow.
    vi.restoreAllMocks();
  });

  it.each([
    { when: 'the cart is emptied', end: () => phone.cart.cleanCart() },
    { when: 'the customer signs out', end: () => phone.cart.resetCart() },
  ])('forgets unsent taps when $when', ({ end }) => {
    phone.startWithLine();
    const wanted = TestBed.inject(WantedAmounts);
    // Noted directly and without a request, so this is a tap that has not been sent.
    wanted.tap('7', 2, 1);
    // No request is answered here: the tap has to be forgotten at the call, not once the server
    // agrees.
    end();
    expect(wanted.changeOf('7')).toBeUndefined();
  });

  it.each([
    { what: 'corrects a new line that the browser has sent twice', answered: 2, sent: [{ quantity: 1 }] },
    { what: 'leaves in the cart what another phone has added to a new line', answered: 3, sent: [] },
  ])('$what', ({ answered, sent }) => {
    phone.startWithLine();
    phone.cart.addToCart(phone.product('8'));
    phone.take('POST', 'store/cart-item').flush({ data: line('80', '8', answered) });
    // One piece was bought. An answer of 2 is just its double, so the line is set back to 1; 3
    // cannot come from sending it twice, so nothing is changed.
    const changes = phone.asked('PATCH', 'store/cart-item/80');
    expect(changes.map(({ request }) => request.body.data.attributes)).toEqual(sent);
  });

  it('keeps what the customer wrote for a product until the server has it, also when the lines are read again', async () => {
    phone.startWithLine();
    const notes = () => phone.lines[0]!.customer_notes;
    phone.cart.writeNotes(phone.lines[0]!, 'bem fino');
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    phone.cart.loadCartResources();
    // The server's line has no note, as the request for it was lost; reading it must not wipe what
    // the customer wrote.
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    expect(notes()).toBe('bem fino');
    // The async variant also lets promises settle between the timers, which the plain one does
    // not.
    await vi.advanceTimersByTimeAsync(1000);
    const sent = phone.take('PATCH', 'store/cart-item/70');
    expect(sent.request.body.data.attributes).toEqual({ customer_notes: 'bem fino' });
    sent.flush({ data: { ...line('70', '7', 2), attributes: { customer_notes: 'bem fino' } } });
    phone.cart.loadCartResources();
    // Once the server has confirmed the note, nothing protects it any more, and a different one
    // from the server is shown.
    const another = { ...line('70', '7', 2), attributes: { quantity: 2, customer_notes: 'grosso' } };
    phone.take('GET', 'store/cart-item').flush({ data: [another], meta: { pagination } });
    expect(notes()).toBe('grosso');
  });

  it.each([
    { before: undefined, when: 'the request for the one before is repeated' },
    { before: 'em cubos', when: 'the server may have got the one before, in place of the same note' },
  ])('leaves a product with the last note that the customer wrote if $when', ({ before }) => {
    phone.startWithLine();
    // Reads the lines once more, so that the phone knows the note in `before` as the one that the
    // server has.
    phone.cart.loadCartResources();
    const stored = { ...line('70', '7', 2), attributes: { quantity: 2, customer_notes: before } };
    phone.take('GET', 'store/cart-item').flush({ data: [stored], meta: { pagination } });
    phone.cart.writeNotes(phone.lines[0]!, 'em bifes');
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    phone.cart.writeNotes(phone.lines[0]!, 'em cubos');
    // In the second case this equals the last note known from the server. It has to be sent all
    // the same, because the lost request may have put "em bifes" in its place.
    const sent = phone.take('PATCH', 'store/cart-item/70');
    expect(sent.request.body.data.attributes).toEqual({ customer_notes: 'em cubos' });
    sent.flush({ data: { ...stored, attributes: { customer_notes: 'em cubos' } } });
    // The repetition of the lost request must be gone too, or "em bifes" would overwrite the newer
    // note after a while.
    vi.advanceTimersByTime(60_000);
    expect(phone.asked('PATCH', 'store/cart-item/70')).toHaveLength(0);
  });

  it('writes no lost note on the next line of the same product', () => {
    phone.startWithLine();
    phone.cart.writeNotes(phone.lines[0]!, 'em bifes');
    // A lost note is normally sent again after a second; the removal that follows has to end that.
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    phone.cart.removeFromCart(phone.lines[0]!);
    phone.take('DELETE', 'store/cart-item/70').flush(null);
    phone.cart.addToCart(phone.product('7'));
    // Same product but a new line with the id 71: a note kept by product instead of by line would
    // end up here.
    phone.take('POST', 'store/cart-item').flush({ data: line('71', '7', 1) });
    vi.advanceTimersByTime(60_000);
    for (const id of ['70', '71']) expect(phone.asked('PATCH', `store/cart-item/${id}`)).toEqual([]);
  });

  it('keeps a note whose line gets its prices late', () => {
    phone.startWithLine();
    // Asks for the prices of this one line; the answer is held back until the note has been
    // stored.
    phone.cart.updateCartItemFromDatabase(phone.lines[0]!);
    // The list is read anew in between, so the late prices have to reach the line that is in the
    // cart by then.
    phone.cart.loadCartResources();
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    phone.cart.writeNotes(phone.lines[0]!, 'em cubos');
    const noted = { data: { ...line('70', '7', 2), attributes: { customer_notes: 'em cubos' } } };
    phone.take('PATCH', 'store/cart-item/70').flush(noted);
    const prices = { data: { type: 'CartItem', id: '70', attributes: { total: 9 } } };
    // The first answer is from before the note, so the prices are read again.
    for (let time = 0; time < 2; time++) phone.take('GET', 'store/cart-item/70').flush(prices);
    const { customer_notes, total } = phone.lines[0]!;
    expect([customer_notes, total]).toEqual(['em cubos', 9]);
  });

  it('drops a note that the server refuses, so that the amount can still be changed', () => {
    phone.startWithLine();
    // Written twice, so that the refusal of the first note meets a second one that is still to be
    // sent.
    for (let time = 0; time < 2; time++)
      phone.cart.writeNotes(phone.lines[0]!, 'muito longa').subscribe({ error: () => undefined });
    for (let time = 0; time < 2; time++)
      phone.take('PATCH', 'store/cart-item/70').flush({}, { status: 400, statusText: 'Bad request' });
    expect(phone.lines[0]!.customer_notes).toBeUndefined();
    phone.cart.increaseProductQty(phone.lines[0]!);
    // The amount goes alone: a refused note sent along would make the server refuse this change as
    // well.
    expect(phone.take('PATCH', 'store/cart-item/70').request.body.data.attributes).toEqual({ quantity: 3 });
  });

  it('shows the note that the server has once a later one is refused', () => {
    phone.startWithLine();
    phone.cart.writeNotes(phone.lines[0]!, 'em bifes').subscribe({ error: () => undefined });
    phone.cart.writeNotes(phone.lines[0]!, 'em cubos').subscribe({ error: () => undefined });
    // Lost, so the server may have stored "em bifes" or not.
    phone.take('PATCH', 'store/cart-item/70').error(new ProgressEvent('error'));
    // After this refusal the phone cannot tell which note the server holds, so it reads the lines
    // instead of going back to the empty note from the start.
    phone.take('PATCH', 'store/cart-item/70').flush({}, { status: 400, statusText: 'Bad request' });
    const stored = { ...line('70', '7', 2), attributes: { quantity: 2, customer_notes: 'em bifes' } };
    phone.take('GET', 'store/cart-item').flush({ data: [stored], meta: { pagination } });
    expect(phone.lines[0]!.customer_notes).toBe('em bifes');
  });

  it('repeats a lost note that was written twice, with another one in between', () => {
    phone.startWithLine();
    for (const notes of ['em bifes', 'em cubos', 'em bifes']) phone.cart.writeNotes(phone.lines[0]!, notes);
    const take = () => phone.take('PATCH', 'store/cart-item/70');
    // The first "em bifes" and "em cubos" are answered; each note goes out after the answer to the
    // one before.
    for (let time = 0; time < 2; time++) take().flush({ data: line('70', '7', 2) });
    take().error(new ProgressEvent('error'));
    vi.advanceTimersByTime(1000);
    // The early success of the same text must not count for the third request, or the server would
    // keep "em cubos".
    expect(take().request.body.data.attributes).toEqual({ customer_notes: 'em bifes' });
  });

  it('names the visit for the check against fraud with each choice, also after a restart in the checkout', () => {
    phone.startWithLine();
    // Watches from after the start, so the call that is counted comes from the choice of the
    // origin.
    const name = vi.spyOn(TestBed.inject(AnalyticsService), 'setClearSaleSessionId');
    phone.cart.setOrigin(phone.store.createRecord(OriginModel, { id: '1' }));
    phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5'));
    expect(name).toHaveBeenCalledExactlyOnceWith('t5');
  });

  it('says so when a product was taken out on another phone', () => {
    phone.startWithLine();
    let failure: ErrorResponse | undefined;
    phone.cart.increaseProductQty(phone.lines[0]!).subscribe({ error: (error) => (failure = error) });
    phone.miss('PATCH', 'store/cart-item/70');
    // The cart itself still answers, so just the line has gone. If the cart were missing too, the
    // customer would read that it has become an order.
    phone.answerCart();
    expect(failure?.details[0]).toContain('já não está no carrinho');
  });

  it('reads the lines anew when one of their pages has gone meanwhile', async () => {
    phone.startWithLine();
    phone.cart.loadCartResources();
    // Claims two pages, which makes the phone ask for the second after the first.
    const page = (number: number) => ({ pagination: { ...pagination, page: number, pages: 2 } });
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: page(1) });
    // Fewer lines than before can leave the second page without content, so its absence does not
    // mean that the cart is gone.
    phone.miss('GET', 'store/cart-item');
    phone.answerCart();
    await vi.advanceTimersByTimeAsync(1000);
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 5)], meta: { pagination } });
    // Just the line of the new reading, with 5: the first page of the broken one, with 2, must not
    // be mixed in.
    expect(phone.lines).toMatchObject([{ quantity: 5 }]);
  });

  describe('once the server no longer gives the cart out', () => {
    beforeEach(() => phone.startWithLine());

    it('buys into a new one in the same store', () => {
      phone.cart.addToCart(phone.product('8'));
      phone.take('POST', 'store/cart-item').flush(null, { status: 401, statusText: 'Not yours' });
      // The refusal alone could have other reasons; that the token finds no cart either settles
      // that it is gone.
      phone.miss('GET', 'store/cart/t5/by_token/');
      const { warehouse } = phone.take('POST', 'store/cart').request.body.data.relationships;
      expect([warehouse.data.id, phone.lines]).toEqual(['1', []]);
    });

    it('opens the one that the customer has by now, and fails a change that was meant for the old one', () => {
      phone.signIn(phone.user('9'));
      // The guest's cart becomes that of user 9, so that there is an account in which to look for
      // a successor.
      phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5'));
      let failure: ErrorResponse | undefined;
      phone.cart.increaseProductQty(phone.lines[0]!).subscribe({ error: (error) => (failure = error) });
      phone.miss('PATCH', 'store/cart-item/70');
      phone.miss('GET', 'store/cart/t5/by_token/');
      phone.take('GET', 'store/cart').flush(cartList('6'));
      expect(failure?.details).toEqual([expect.stringContaining('já virou pedido')]);
      phone.take('GET', 'store/cart-item').flush({ data: [], meta: { pagination } });
      expect([phone.cart.getCart()!.id, phone.lines]).toEqual(['6', []]);
    });

    it('has another one when the customer reloads', () => {
      const reloaded = vi.fn();
      phone.cart.updateCartFromDatabase().subscribe(reloaded);
      phone.miss('GET', 'store/cart/5');
      phone.miss('GET', 'store/cart/t5/by_token/');
      // The reload still ends with a value, on a cart without an id: none has been made on the
      // server yet.
      expect([reloaded.mock.calls.length, phone.cart.getCart()!.id, phone.lines]).toEqual([1, undefined, []]);
    });
  });

  it('tells the next customer nothing of the carts that were merged for the one before', () => {
    phone.startWithLine();
    phone.signIn(phone.user('9'), '6');
    const answerLines = (...lines: object[]) =>
      phone.take('GET', 'store/cart-item').flush({ data: lines, meta: { pagination } });
    answerLines(line('60', '8', 1));
    answerLines(line('70', '7', 2));
    // Product 8, which the customer had left in their own cart, is bought into the one with
    // product 7.
    phone.take('POST', 'store/cart-item').flush({ data: line('80', '8', 1) });
    answerLines(line('70', '7', 2), line('80', '8', 1));
    expect(phone.cart.hasMergeNews()).toBe(true);
    // The news belongs to the customer who signed in, so it has to go together with their cart.
    phone.cart.resetCart();
    expect(phone.cart.hasMergeNews()).toBe(false);
  });

  it('is whole after a restart when lines, sums and payment are here', () => {
    const told = vi.fn();
    const payment_method = { data: { type: 'PaymentMethod', id: '3' } };
    const shipping_method = { data: { type: 'ShippingMethod', id: '2' } };
    // The payment method comes as a bare id, whereas the shipping method is among the included
    // records of the answer.
    const answer = cartAnswer('5', { total: 10 }, { payment_method, shipping_method });
    const pickup = { type: 'ShippingMethod', id: '2', attributes: { method_type: 'pickup' } };
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    phone.cart.wholeCart().subscribe(told);
    phone.take('GET', 'store/cart/t5/by_token/').flush({ ...answer, included: [...answer.included, pickup] });
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    // Lines and sums are here, but the name of the payment method is not, so the cart is not
    // whole.
    expect(told).not.toHaveBeenCalled();
    const attributes = { display_name: 'Dinheiro' };
    phone.take('GET', 'store/payment/3').flush({ data: { ...payment_method.data, attributes } });
    expect(told).toHaveBeenCalledOnce();
    expect(phone.cart.getPaymentInfo().paymentMethod!.display_name).toBe('Dinheiro');
    expect(phone.cart.getShippingMethodType()).toBe('pickup');

    phone.cart.increaseProductQty(phone.lines[0]!);
    phone.take('PATCH', 'store/cart-item/70').flush({ data: line('70', '7', 3) });
    phone.cart.wholeCart().subscribe(({ total }) => told(total));
    // The change of the amount has made the total of 10 outdated, so the cart is not whole until
    // it has been read again.
    expect(told).toHaveBeenCalledOnce();
    phone.answerCart({ total: 15 });
    expect(told).toHaveBeenLastCalledWith(15);
  });

  it('takes a cart for emptied that an earlier try has deleted without an answer', () => {
    phone.startWithLine();
    const emptied = vi.fn();
    phone.cart.cleanCart().subscribe({ error: () => undefined });
    phone.take('DELETE', 'store/cart/5').error(new ProgressEvent('error'));
    // Without an answer the cart may still exist, so its lines stay on the screen.
    expect(phone.lines).toHaveLength(1);
    phone.cart.cleanCart().subscribe(emptied);
    // On the second try a missing cart is just what the customer wanted, so the 404 counts as
    // success.
    phone.take('DELETE', 'store/cart/5').flush(NOT_FOUND, { status: 404, statusText: 'Not found' });
    vi.advanceTimersByTime(100);
    expect([emptied.mock.calls, phone.lines]).toEqual([[[true]], []]);
  });

  it('asks again for an answer that a change has overtaken', () => {
    phone.startWithLine();
    phone.cart.updateCartFromDatabase().subscribe();
    // Taken before the voucher is sent but answered after it, so this answer describes a cart from
    // before the change.
    const early = phone.take('GET', 'store/cart/5');
    phone.cart.applyVoucher('OI');
    phone.take('PATCH', 'store/cart/5').flush(cartAnswer('5', { voucher_code: 'OI' }));
    early.flush(cartAnswer('5', { voucher_code: '' }));
    // The early answer has to be thrown away, or the voucher would vanish from the screen.
    expect(phone.cart.getCart()!.voucher_code).toBe('OI');
    // The discarded reading is asked for again; answering all that are listed leaves the number of
    // repetitions open.
    for (const request of phone.asked('GET', 'store/cart/5'))
      request.flush(cartAnswer('5', { voucher_code: 'OI' }));
    expect(phone.cart.getCart()!.voucher_code).toBe('OI');
    expect(phone.lines).toHaveLength(1);
  });

  it('leaves the choices of the checkout as they are when the cart is read again', () => {
    phone.startWithLine();
    const { store, cart } = phone;
    const choices = {
      payment_method: store.createRecord(PaymentMethodModel, { id: '3', display_name: 'Dinheiro' }),
      origin: store.createRecord(OriginModel, { id: '1' }),
    };
    // Set on the cart directly, without a save, as choices that the phone knows and the next
    // answer does not spell out.
    Object.assign(cart.getCart()!, choices);
    cart.updateCartFromDatabase().subscribe();
    const payment_method = { data: { type: 'PaymentMethod', id: '3' } };
    phone.take('GET', 'store/cart/5').flush(cartAnswer('5', { total: 12 }, { payment_method }));
    const read = cart.getCart()!;
    // The total is new. The payment method keeps its name though the answer had just its id, and
    // the origin stays though the answer did not mention it.
    expect([read.total, read.payment_method!.display_name, read.origin!.id]).toEqual([12, 'Dinheiro', '1']);
  });

  it('tells of no lines before the server has, however often it is asked meanwhile', () => {
    const told = vi.fn();
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    phone.cart.cartItemsChanges.subscribe(told);
    phone.take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5'));
    phone.take('GET', 'store/cart-item').flush(null, { status: 500, statusText: 'Broken' });
    // Reading the cart leads to a second reading of the lines while the first is still waiting to
    // be repeated.
    phone.cart.updateCartFromDatabase().subscribe();
    phone.take('GET', 'store/cart/5').flush(cartAnswer('5'));
    phone.take('GET', 'store/cart-item').flush(null, { status: 500, statusText: 'Broken' });
    // An empty list here would look like an empty cart, although the server has said nothing about
    // the lines.
    expect(told).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1000);
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    expect(phone.lines).toHaveLength(1);
  });

  it('drops a stored token that is unknown and takes the open cart of the signed-in customer', () => {
    localStorage.setItem('_shoppingCart', '{"token":"old"}');
    phone.start(phone.user('9'));
    phone.take('GET', 'store/cart/old/by_token/').flush(NOT_FOUND, { status: 404, statusText: 'Not found' });
    // The 404 is a clear answer about the token, so it is removed before the search for another
    // cart.
    expect(localStorage.getItem('_shoppingCart')).toBeNull();
    phone.take('GET', 'store/cart').flush(cartList('5'));
    phone.take('GET', 'store/cart-item').flush({ data: [line('70', '7', 2)], meta: { pagination } });
    expect([phone.cart.getCart()!.id, phone.lines.length]).toEqual(['5', 1]);
    expect(localStorage.getItem('_shoppingCart')).toBe('{"token":"t5"}');
  });

  it('keeps the token and makes no cart while the server cannot be reached', () => {
    localStorage.setItem('_shoppingCart', '{"token":"t5"}');
    phone.start();
    // Unlike a 404, this says nothing about the token, so the app keeps waiting and does not make
    // a second cart.
    phone.take('GET', 'store/cart/t5/by_token/').flush(null, { status: 503, statusText: 'Down' });
    expect([phone.cart.initializing, phone.cart.getCart()]).toEqual([true, undefined]);
    vi.advanceTimersByTime(1000);
    phone.take('GET', 'store/cart/t5/by_token/').flush(cartAnswer('5'));
    expect([phone.cart.initializing, phone.cart.getCart()!.id]).toEqual([false, '5']);
    expect(phone.asked('POST', 'store/cart')).toHaveLength(0);
  });

  describe('when somebody signs in', () => {
    it("gives them the guest's cart with its lines", () => {
      phone.startWithLine();
      phone.signIn(phone.user('9'));
      const given = phone.take('PATCH', 'store/cart/5').request.body.data;
      expect([given.attributes.email, given.relationships.user.data.id]).toEqual(['9@example.org', '9']);
      // The cart keeps its id and with it its lines on the server, so the save does not name them.
      expect(given.relationships.items).toBeUndefined();
    });

    it('takes the cart that they left, with its lines, for an empty one', () => {
      phone.startEmpty();
      phone.users.next(phone.user('9'));
      phone.take('GET', 'store/cart').flush(null, { status: 503, statusText: 'Down' });
      vi.advanceTimersByTime(1000);
      phone.take('GET', 'store/cart').flush(cartList('6'));
      // Bought before the lines are here: the cart may hold the product already.
      phone.cart.addToCart(phone.product('7'));
      for (const request of phone.asked('GET', 'store/cart-item'))
        if (!request.cancelled) request.flush({ data: [line('70', '7', 2)], meta: { pagination } });
      // 2 from the server and 1 from the tap: the purchase has waited for the lines and changes
      // the one that exists.
      expect(phone.take('PATCH', 'store/cart-item/70').request.body.data.attributes).toEqual({ quantity: 3 });
      expect(localStorage.getItem('_shoppingCart')).toBe('{"token":"t6"}');
    });

    it.each([
      { left: [], when: 'they left none' },
      { left: ['6'], when: 'they left another cart' },
    ])('keeps what is bought while their cart is looked for, when $when', ({ left }) => {
      phone.startEmpty();
      phone.users.next(phone.user('9'));
      const search = phone.take('GET', 'store/cart');
      phone.cart.addToCart(phone.product('7'));
      search.flush(cartList(...left));
      // Also where the search has found cart 6, the tap wins: it gets a new cart, and the found
      // one does not replace it.
      phone.take('POST', 'store/cart').flush(cartAnswer('5'));
      phone.take('POST', 'store/cart-item').flush({ data: line('70', '7', 1) });
      // The search may be repeated after the purchase; its result must not push cart 5 aside
      // either.
      for (const request of phone.asked('GET', 'store/cart')) request.flush(cartList(...left));
      expect([phone.cart.getCart()!.id, phone.lines.length]).toEqual(['5', 1]);
      expect(phone.asked('POST', 'store/cart')).toHaveLength(0);
    });

    it('makes them a cart in the same store when they have none', () => {
      phone.startEmpty();
      phone.users.next(phone.user('9'));
      phone.take('GET', 'store/cart').flush(cartList());
      const { user, warehouse } = phone.take('POST', 'store/cart').request.body.data.relationships;
      expect([user.data.id, warehouse.data.id]).toEqual(['9', '1']);
    });

    it("does not hand them another customer's cart", () => {
      phone.startWithLine();
      phone.cart.getCart()!.user = phone.user('8');
      phone.cart.getCart()!.shipping_address = phone.store.createRecord(AddressModel, { id: '4' });
      phone.users.next(phone.user('9'));
      // Lines and address vanish with the sign-in itself, before any answer, so that user 9 never
      // sees those of user 8.
      expect([phone.lines, phone.cart.getShippingAddress()]).toEqual([[], undefined]);
      phone.take('GET', 'store/cart').flush(cartList('6'));
      // A PATCH here would have put user 9 on the cart of user 8.
      expect([phone.cart.getCart()!.id, phone.asked('PATCH', 'store/cart/5').length]).toEqual(['6', 0]);
    });
  });

  describe('when a customer signs in to another account', () => {
    // Without an id the cart belongs to nobody, which is the answer after a guest account was
    // taken off it.
    const ofUser = (id?: string) => cartAnswer('5', {}, { user: { data: id ? { type: 'User', id } : null } });
    /** The next save of the cart, and the id of the user that it puts on the cart. */
    const save = () => {
      const request = phone.take('PATCH', 'store/cart/5');
      // Undefined means that the save takes the user off the cart.
      return { request, user: request.request.body.data.relationships.user.data?.id };
    };
    let outcome: string | undefined;
    /** A visitor with a filled cart has signed in to the account 8, and leaves it for another one. */
    const leave = (username: string) => {
      phone.startWithLine();
      phone.signIn(Object.assign(phone.user('8'), { username }));
      save().request.flush(ofUser('8'));
      // The variable is shared by the tests of this block, so the result of the one before has to
      // go.
      outcome = undefined;
      phone.cart.releaseGuestCart().subscribe({
        next: () => (outcome = 'goes on'),
        error: () => (outcome = 'fails'),
      });
    };
    const signInAs9 = () => {
      // The old account signs out first, so the cart passes through a moment without a user before
      // 9 takes it.
      phone.users.next(null);
      phone.signIn(phone.user('9'));
    };

    it('gives the cart back to a guest account that signs in to itself', () => {
      leave('guest_1');
      save().request.flush(ofUser());
      phone.signIn(phone.user('8'));
      // Taking the account off was in vain but did no harm: the same account gets its cart back by
      // a save.
      expect([save().user, phone.cart.getCart()!.id]).toEqual(['8', '5']);
    });

    it('takes the cart of a guest account along, also when the first answer is lost', () => {
      leave('guest_1');
      save().request.error(new ProgressEvent('error'));
      vi.advanceTimersByTime(1000);
      const { request, user } = save();
      request.flush(ofUser());
      // The repeated save still takes the user off, and the caller goes on after its answer, not
      // after the lost one.
      expect([user, outcome]).toEqual([undefined, 'goes on']);
      signInAs9();
      expect([save().user, phone.cart.getCart()!.id, phone.lines.length]).toEqual(['9', '5', 1]);
    });

    it('leaves the cart behind if it is not that of a guest account', () => {
      leave('52998224725');
      // The name does not start with "guest_", so no save is even tried and the sign-in goes on at
      // once.
      expect([phone.asked('PATCH', 'store/cart/5').length, outcome]).toEqual([0, 'goes on']);
      signInAs9();
      expect(phone.cart.getCart()!.id).toBeUndefined();
    });

    it('leaves the cart behind if the server refuses to take the guest account off it', () => {
      leave('guest_1');
      save().request.flush(null, { status: 400, statusText: 'Refused' });
      // The refusal does not stop the sign-in. The cart still belongs to account 8, so user 9
      // starts with one that has no id.
      expect(outcome).toBe('goes on');
      signInAs9();
      expect(phone.cart.getCart()!.id).toBeUndefined();
    });

    it('gives the cart back to the guest account if no answer comes in time', () => {
      leave('guest_1');
      const { request } = save();
      vi.advanceTimersByTime(10_000);
      expect(outcome).toBe('fails');
      // Comes after the failure was reported: the server has taken the account off by now,
      // although the customer stays signed in to it.
      request.flush(ofUser());
      // The search finds cart 5 without a user, and the save that follows puts account 8 back on
      // it.
      phone.take('GET', 'store/cart').flush(cartList('5'));
      expect([save().user, phone.cart.getCart()!.id]).toEqual(['8', '5']);
    });
  });

  it('is no guest whose record fails to load: their cart and its token stay', () => {
    // The middle part of the token names user 9, so somebody is signed in although no user record
    // has arrived.
    localStorage.setItem('auth_app_token', `.${btoa('{"user_id":9}')}.`);
    const user = { data: { type: 'User', id: '9' } };
    phone.startWithLine({}, { user });
    expect([phone.cart.getCart()!.id, localStorage.getItem('_shoppingCart')]).toEqual([
      '5',
      '{"token":"t5"}',
    ]);
    phone.users.next(phone.user('9'));
    // The cart already belongs to user 9, so the late record gives no reason to look for another
    // one.
    expect(phone.asked('GET', 'store/cart')).toHaveLength(0);
  });

  it.each([
    { what: "stores a visitor's token again", links: {}, stored: '{"token":"t5"}' },
    {
      what: "does not store a customer's token again",
      links: { user: { data: { type: 'User', id: '9' } } },
      stored: null,
    },
  ])('$what when the browser has cleared its storage', ({ links, stored }) => {
    localStorage.setItem('auth_app_token', `.${btoa('{"user_id":9}')}.`);
    phone.startWithLine({}, links);
    localStorage.clear();
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    // Going into the background is the moment at which the token is written again.
    document.dispatchEvent(new Event('visibilitychange'));
    vi.restoreAllMocks();
    // A customer's cart can be found through the account, so a missing token costs them nothing; a
    // visitor has no other way back to theirs.
    expect(localStorage.getItem('_shoppingCart')).toBe(stored);
  });

  it('leaves a visitor nothing but the store of a user whose sign-in has ended', () => {
    localStorage.setItem('auth_app_token', `.${btoa('{"user_id":9}')}.`);
    phone.startWithLine({}, { user: { data: { type: 'User', id: '9' } } });
    // Goes before the null: with the token still stored, a missing user would count as one whose
    // record failed to load, and the cart would stay.
    localStorage.removeItem('auth_app_token');
    phone.users.next(null);
    const { id, user, warehouse } = phone.cart.getCart()!;
    expect([id, user, warehouse!.id, phone.lines]).toEqual([undefined, undefined, '1', []]);
    expect(localStorage.getItem('_shoppingCart')).toBeNull();
  });

  it('is not that of a customer who signed out while it was looked for', () => {
    phone.start(phone.user('2'));
    phone.users.next(null);
    // `flush` would throw on a cancelled request, so this answer does arrive and has to be
    // ignored.
    phone.take('GET', 'store/cart').flush(cartList('5'));
    phone.answerStores();
    expect(phone.cart.getCart()!.id).toBeUndefined();
  });

  it('leaves the next user nothing of a cart, nor of what was still on its way to it', () => {
    phone.startWithLine();
    const refused = vi.fn();
    phone.cart.addToCart(phone.product('8')).subscribe({ error: refused });
    // Its save has not gone out when the cart is reset, while the purchase is already on its way.
    phone.cart.setShippingAddress(phone.store.createRecord(AddressModel, { id: '4' }));
    const late = phone.take('POST', 'store/cart-item');
    phone.cart.resetCart();
    // The caller gets an error instead of waiting forever for the cancelled purchase.
    expect([late.cancelled, refused.mock.calls.length]).toEqual([true, 1]);
    const { id, shipping_address, warehouse } = phone.cart.getCart()!;
    expect([id, shipping_address, warehouse!.id, phone.lines]).toEqual([undefined, null, '1', []]);
    expect(localStorage.getItem('_shoppingCart')).toBeNull();
    // The address must not reach the old cart later, when the next user is already shopping.
    expect(phone.asked('PATCH', 'store/cart/5')).toHaveLength(0);
  });

  it('starts anew, in a store to be asked for, when a user signs out before it was found', () => {
    // A store remembered from an earlier visit, which must not be used after the sign-out.
    localStorage.setItem('warehouse_id', '3');
    phone.start(phone.user('2'));
    const guessed = vi.fn();
    phone.cart.hasGuessedWarehouse.subscribe(guessed);
    const late = phone.take('GET', 'store/cart');
    phone.users.next(null);
    phone.cart.resetCart();
    expect(late.cancelled).toBe(true);
    phone.answerStores();
    phone.answerStores();
    // Store 1 comes from the answered stores and not the remembered 3; the single `true` tells the
    // app to ask whether it is right.
    expect([phone.cart.getCart()!.user, phone.cart.getWarehouseId()]).toEqual([null, '1']);
    expect(guessed.mock.calls).toEqual([[true]]);
  });
});
