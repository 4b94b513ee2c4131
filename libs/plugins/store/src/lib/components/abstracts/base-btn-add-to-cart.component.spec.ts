/*
 * Checks how a cart button gathers taps and turns them into one request to the cart. The wanted
 * amount shows at once; a second after the last tap, the change is sent as an add, increase,
 * reduce or remove. In the fake cart, `lines` is what the cart holds, `asked` notes the requests,
 * and `answer` is what they wait for. A test calls `start` before `tap`, then moves the fake clock
 * to have the change sent. Buttons of the same product share their pending taps, and
 * `WantedAmounts` can settle or drop them.
 */
import { Component } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { ErrorResponse } from '@qov/core/data';
import { AnalyticsService, type BrevaneDataStore } from '@qov/core/services';
import { BehaviorSubject, EMPTY, of, Subject } from 'rxjs';
import { CartItemModel } from '../../data/models/CartItem.model';
import { ProductModel } from '../../data/models/Product.model';
import { WantedAmounts } from '../../data/services/cart/wanted-amounts';
import { InventoryService } from '../../data/services/inventory.service';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';
import { BaseBtnAddToCartComponent } from './base-btn-add-to-cart.component';

@Component({ selector: 'qov-test-button', template: '' })
class ButtonComponent extends BaseBtnAddToCartComponent {
  /**
   * Replaced by a mock, so that tests can count how often the customer is told.
   */
  override tellRefusal = vi.fn();
}

const store = {} as BrevaneDataStore;
const milk = new ProductModel(store, { id: '7', attributes: { name: 'Leite' } });
const lineOf = (quantity: number) =>
  Object.assign(new CartItemModel(store, { id: '70', attributes: { quantity } }), { product: milk });

describe('BaseBtnAddToCartComponent', () => {
  let lines: BehaviorSubject<CartItemModel[]>;
  let answer: Subject<CartItemModel | undefined>;
  let asked: unknown[][];
  let view: ComponentFixture<ButtonComponent>;
  let button: ButtonComponent;

  const addButton = () => {
    view = TestBed.createComponent(ButtonComponent);
    view.componentRef.setInput('product', milk);
    view.detectChanges();
    return view.componentInstance;
  };
  const start = (...items: CartItemModel[]) => {
    lines.next(items);
    button = addButton();
  };
  /** The server's answer to a change. Like the real service, the fake announces the lines first. */
  const answerWith = (quantity: number) => {
    // A quantity of 0 empties the cart, and the answer is then undefined, as there is no line
    // left.
    lines.next(quantity ? [lineOf(quantity)] : []);
    answer.next(lines.value[0]);
  };
  // The taps follow one another without any time passing between them.
  const tap = (...taps: (1 | -1)[]) => taps.forEach((qty) => button.onButtonClick(qty));

  beforeEach(() => {
    vi.useFakeTimers();
    // What one test leaves in local storage must not reach the next.
    localStorage.clear();
    lines = new BehaviorSubject<CartItemModel[]>([]);
    answer = new Subject();
    asked = [];
    // Notes the amount only when it is a number, so a removal appears as `['remove']`. `answer` is
    // read at the time of the call: a test can assign a new subject for the next request while an
    // earlier request keeps its own.
    const noting = (name: string) => (_what: unknown, amount?: unknown) => {
      asked.push(typeof amount === 'number' ? [name, amount] : [name]);
      return answer;
    };
    // The stream and the signal come from the same subject, so they can't disagree.
    // `manualCleanup` is needed because `toSignal` is called outside an injection context here.
    const cart = {
      cartChanges: of({}),
      cartItemsChanges: lines,
      cartItems: toSignal(lines, { manualCleanup: true }),
      cartWarehouseChanged: EMPTY,
      canShop: () => true,
      addToCart: noting('add'),
      increaseProductQty: noting('increase'),
      reduceProductQty: noting('reduce'),
      removeFromCart: noting('remove'),
    };
    const analytics = { productEvent: vi.fn() };
    TestBed.configureTestingModule({
      providers: [
        { provide: ShoppingCartService, useValue: cart },
        { provide: InventoryService, useValue: { followInventory: () => of({ is_available: true }) } },
        { provide: AnalyticsService, useValue: analytics },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  // Taps are netted before anything is sent: one up and one down send nothing. Three taps down
  // from 2 stop at 0 and send a removal, not a reduction.
  it.each<{ held: number; taps: (1 | -1)[]; shown: number; sent: unknown[][] }>([
    { held: 0, taps: [1, 1, 1], shown: 3, sent: [['add', 3]] },
    { held: 0, taps: [1, -1], shown: 0, sent: [] },
    { held: 2, taps: [1, 1], shown: 4, sent: [['increase', 2]] },
    { held: 3, taps: [-1], shown: 2, sent: [['reduce', 1]] },
    { held: 2, taps: [-1, -1, -1], shown: 0, sent: [['remove']] },
  ])(
    'with $held in the cart, the taps $taps show $shown at once and send $sent',
    ({ held, taps, shown, sent }) => {
      start(...(held ? [lineOf(held)] : []));
      tap(...taps);
      expect(button.amountInCart()).toBe(shown);
      // Nothing may leave in the first 999 milliseconds; the next one completes the second.
      vi.advanceTimersByTime(999);
      expect(asked).toEqual([]);
      vi.advanceTimersByTime(1);
      expect(asked).toEqual(sent);
    },
  );

  it('waits a second after the last tap, also when its screen is gone by then', () => {
    start();
    tap(1);
    vi.advanceTimersByTime(900);
    // The second tap starts the wait anew, so the request leaves 1900 milliseconds after the first
    // tap and carries both.
    tap(1);
    view.destroy();
    vi.advanceTimersByTime(999);
    expect(asked).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(asked).toEqual([['add', 2]]);
  });

  it('does not wait when the customer leaves the app', () => {
    start();
    tap(1);
    // The clock stands still here, so the event alone must send the change.
    document.dispatchEvent(new Event('visibilitychange'));
    expect(asked).toEqual([['add', 1]]);
  });

  it.each([
    { held: 4, isAsShown: true },
    { held: 5, isAsShown: false },
  ])('leads on with four pieces shown and $held in the cart: $isAsShown', ({ held, isAsShown }) => {
    start(lineOf(3));
    tap(1);
    const leadOn = vi.fn();
    // No time passes in this test: `settle` has to report as soon as the cart has answered,
    // without the usual wait.
    TestBed.inject(WantedAmounts).settle().subscribe(leadOn);
    answerWith(held);
    expect(leadOn).toHaveBeenCalledExactlyOnceWith(isAsShown);
  });

  it('returns to what the cart holds when a change is refused, and works on', () => {
    start(lineOf(2));
    tap(1, 1);
    vi.advanceTimersByTime(1000);
    // This tap comes while the increase is on its way and doesn't count: the amount stays at 2 + 2
    // = 4.
    tap(1);
    expect([button.committingAmount(), button.amountInCart()]).toEqual([true, 4]);
    // Meanwhile another screen has changed the line.
    lines.next([lineOf(3)]);
    answer.error(new Error('refused'));
    expect([button.committingAmount(), button.amountInCart()]).toEqual([false, 3]);

    // A subject that has failed is finished and would fail the next request at once, so that
    // request needs a new one.
    answer = new Subject();
    tap(1);
    vi.advanceTimersByTime(1000);
    answerWith(4);
    // The second increase starts from the 3 that the cart holds by then, so it asks for 1 to reach
    // 4.
    expect(asked).toEqual([
      ['increase', 2],
      ['increase', 1],
    ]);
    expect([button.committingAmount(), button.amountInCart()]).toEqual([false, 4]);
  });

  // Status 0 means that no answer arrived, so the change may or may not have been made. The cart's
  // line decides: 2 + 1 = 3 held means that it was, and the customer is told nothing.
  it.each([
    { then: 'the cart holds what was asked for', held: 3, told: 0 },
    { then: 'the cart holds something else', held: 2, told: 1 },
  ])('tells of a lost answer $told times when $then', ({ held, told }) => {
    start(lineOf(2));
    tap(1);
    vi.advanceTimersByTime(1000);
    lines.next([lineOf(held)]);
    answer.error(new ErrorResponse(0));
    expect(button.tellRefusal).toHaveBeenCalledTimes(told);
    expect([button.committingAmount(), button.amountInCart()]).toEqual([false, held]);
  });

  it('follows the line when others change it, but not while taps are pending', () => {
    start();
    lines.next([lineOf(5)]);
    expect(button.amountInCart()).toBe(5);
    tap(1);
    lines.next([lineOf(1)]);
    expect(button.amountInCart()).toBe(6);
    // The two taps cancel out, so nothing is sent, and the button shows the line's present amount
    // of 1, not the 5 from before the taps.
    tap(-1);
    vi.advanceTimersByTime(1000);
    expect([button.amountInCart(), asked]).toEqual([1, []]);
  });

  // Only the tap itself is sent: the 2 pieces that were taken out don't come back, so the request
  // adds 1 and not 3.
  it('puts the product in anew when another control has taken its line out since the tap', () => {
    start(lineOf(2));
    tap(1);
    lines.next([]);
    vi.advanceTimersByTime(1000);
    expect(asked).toEqual([['add', 1]]);
  });

  it('counts and sends the taps on two buttons of a product together', () => {
    start();
    const other = addButton();
    tap(1);
    vi.advanceTimersByTime(900);
    // A click without an argument counts as one piece more. It also restarts the wait that both
    // buttons share, so a single request for 2 follows.
    other.onButtonClick();
    expect([button.amountInCart(), other.amountInCart()]).toEqual([2, 2]);
    vi.advanceTimersByTime(1000);
    expect(asked).toEqual([['add', 2]]);
    expect(button.committingAmount()).toBe(true);
  });

  // After 500 milliseconds the tap has not been sent, and the removal replaces it. After 1500 the
  // increase has already left, so the removal follows as a second request.
  it.each([
    { after: 500, sent: [['remove']], when: 'waits to be sent' },
    { after: 1500, sent: [['increase', 1], ['remove']], when: 'is on its way' },
  ])('takes a line out for good while a tap $when', ({ after, sent }) => {
    start(lineOf(2));
    // Keeps the subject of the increase, because the removal gets its own below and the two must
    // end separately.
    const increase = answer;
    tap(1);
    vi.advanceTimersByTime(after);
    answer = new Subject();
    button.removeFromCart();
    expect(button.amountInCart()).toBe(0);
    // The late failure of the increase must neither bring the old amount back nor be told to the
    // customer, as the removal has taken its place.
    increase.error(new ErrorResponse(404));
    vi.advanceTimersByTime(2000);
    // The removal has no answer yet, so the button shows 0 but is still committing.
    expect([asked, button.amountInCart(), button.committingAmount()]).toEqual([sent, 0, true]);
    answerWith(0);
    expect([button.amountInCart(), button.weightAmountInCart()]).toEqual([0, undefined]);
    expect(button.committingAmount()).toBe(false);
    expect(button.tellRefusal).not.toHaveBeenCalled();
  });

  it('forgets the taps for a cart that is emptied or makes way for another one', () => {
    start(lineOf(2));
    tap(1);
    // Dropping happens within the waiting second, so the tap is never sent and the button shows
    // the line's 2 again.
    TestBed.inject(WantedAmounts).drop();
    vi.advanceTimersByTime(1000);
    expect([button.amountInCart(), asked]).toEqual([2, []]);
  });
});
