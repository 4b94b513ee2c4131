/*
 * Tests the collectors' helper service against a fake store, with one signed-in collector. The
 * cases cover finishing an order, finding a collector's open orders, checking whose an order is,
 * and adding a product as a new line. All store functions except `createRecord` are bare mocks
 * that are reset before each test, so a test has to give an implementation to those it uses.
 * Results are read from the service's return value, its `myOrders` signal and the logs of the
 * dialogs and navigation.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { ErrorResponse, QueryResult, type AbstractModel, type ModelClass } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { OrderLineModel, OrderModel, OrderStepModel, type ProductModel } from '@qov/plugins/store';
import { firstValueFrom, of, throwError } from 'rxjs';
import { Failures } from '../../../../kit';
import { FakeDialogs } from '../../../../kit/fake-dialogs.testing';
import { CollectorHelperService } from './collector-helper.service';

const CARLOS = { id: '5' } as UserModel;
/**
 * A function, not a ready observable, so that it can serve directly as a mock's implementation.
 */
const offline = () => throwError(() => new ErrorResponse(0));

const findAll = vi.fn();
const findRecord = vi.fn();
const saveRecord = vi.fn();
const store = {
  findAll,
  findRecord,
  saveRecord,
  // Sets the members straight on the model, so relations such as `product` and `order` stay the
  // objects passed in. `record` is defined further down, which works because it is looked up only
  // when this is called.
  createRecord: (model: ModelClass, members: object) => Object.assign(record(model), members),
} as unknown as BrevaneDataStore;
const record = <T extends AbstractModel>(model: ModelClass<T>, attributes = {}) =>
  new model(store, { id: '1', attributes });

const went = vi.fn();
const failures = { tell: vi.fn() };
let dialogs: FakeDialogs;
let helper: CollectorHelperService;

beforeEach(() => {
  // Resetting also drops the implementations, so an answer set up in one test cannot leak into the
  // next.
  vi.resetAllMocks();
  dialogs = new FakeDialogs();
  TestBed.configureTestingModule({
    providers: [
      dialogs.provider,
      { provide: AuthUserService, useValue: { userChanges: of(CARLOS) } },
      { provide: BrevaneDataStore, useValue: store },
      { provide: Failures, useValue: failures },
      { provide: NavController, useValue: { navigateBack: went } },
    ],
  });
  helper = TestBed.inject(CollectorHelperService);
});

describe('an order that is finished', () => {
  const finished = () => record(OrderStepModel, { slug: 'finished_fulfillment' });
  // Lines count as products unless a row says otherwise: `product_id: null` overrides the '9' and
  // stands for the discount.
  const orderOf = (...lines: object[]) =>
    Object.assign(record(OrderModel), {
      lines: lines.map((line) => record(OrderLineModel, { product_id: '9', ...line })),
    });

  // A line is dealt with when it is collected, cancelled, or not found and replaced. Not found
  // alone still needs a decision and blocks the order, unless `force` is passed.
  it.each([
    {
      what: 'all lines are dealt with',
      lines: [{ collected: 1 }, { not_found: 1, replaced: 1 }, { cancelled: 1 }],
    },
    { what: 'only a discount is left', lines: [{ collected: 1 }, { product_id: null }] },
    { what: 'a line waits', lines: [{ collected: 1 }, {}], isRefused: true },
    { what: 'a line was not found and nobody decided on it', lines: [{ not_found: 1 }], isRefused: true },
    { what: 'a line was not found and nobody may decide on it', lines: [{ not_found: 1 }], force: true },
  ])('moves on or not when $what', async ({ lines, force, isRefused = false }) => {
    saveRecord.mockImplementation(of);
    const order = orderOf(...lines);
    helper.myOrders.set([order]);
    expect(await helper.finishOrder(order, finished(), force)).toBe(!isRefused);
    expect(saveRecord).toHaveBeenCalledTimes(isRefused ? 0 : 1);
    // Finishing changes two things together: the order gets the new step and leaves `myOrders`. A
    // refusal must leave both as they were.
    expect([order.step?.slug, helper.myOrders().length]).toEqual(
      isRefused ? [undefined, 1] : ['finished_fulfillment', 0],
    );
  });

  // The failure reaches the caller, and the order stays in the list without the new step, so
  // finishing can be tried again.
  it('stays what it was when the save fails', async () => {
    saveRecord.mockImplementation(offline);
    const order = orderOf({ collected: 1 });
    helper.myOrders.set([order]);
    await expect(helper.finishOrder(order, finished())).rejects.toThrow();
    expect([order.step, helper.myOrders()]).toEqual([undefined, [order]]);
  });
});

// The fake store looks up step ids by slug and answers a query for orders with `held`. Both are
// changed during the test: emptying `held` turns the answer to false, and deleting a step makes
// its lookup come back empty.
it('knows whether a collector has an order to finish, and never asks without the steps', async () => {
  const steps: Record<string, string> = { processing_fulfillment: '2', pending_fulfillment: '1' };
  const held: object[] = [{}];
  findAll.mockImplementation((model, { filter }) => {
    if (model !== OrderStepModel) return of(new QueryResult(held, {}));
    const id = steps[filter.slug];
    return of(new QueryResult(id ? [{ id }] : [], {}));
  });
  const ask = () => firstValueFrom(helper.userHasOrders(CARLOS));
  expect(await ask()).toBe(true);
  expect(findAll).toHaveBeenLastCalledWith(
    OrderModel,
    expect.objectContaining({ filter: { collector_assigned__id: '5', step__id__in: '2,1' } }),
  );
  held.pop();
  expect(await ask()).toBe(false);
  delete steps.pending_fulfillment;
  // Forgets the earlier queries but keeps the implementation, so the check below concerns only the
  // last attempt. That one must fail before it asks for orders.
  findAll.mockClear();
  await expect(ask()).rejects.toThrow();
  expect(findAll.mock.calls.map(([model]) => model)).not.toContain(OrderModel);
});

const REASSIGNED = 'Atenção.: O separador desse pedido mudou, você não é mais o responsável por ele.';
const CANCELLED = 'Atenção: Esse pedido foi cancelado.';

// A cancelled order is turned away even though it is the collector's own, and with its own message
// instead of the one about reassignment.
it.each([
  { whose: 'their own', collector: CARLOS, isOwn: true },
  { whose: "another collector's", collector: { id: '12' }, isOwn: false },
  { whose: "nobody's", collector: null, isOwn: false },
  { whose: 'cancelled', collector: CARLOS, status: 'cancelled', isOwn: false, reason: CANCELLED },
])('lets a collector go on only with an order of their own: $whose', async ({ isOwn, ...order }) => {
  const { collector, status, reason = REASSIGNED } = order;
  findRecord.mockReturnValue(of({ collector_assigned: collector, status, save: () => of(null) }));
  expect(await helper.isThisMyOrder('7')).toBe(isOwn);
  // Polls, because the navigation need not have happened yet when the answer arrives.
  await vi.waitFor(() =>
    expect(went.mock.calls.map(([url]) => url)).toEqual(isOwn ? [] : ['/staff/collector/order-list']),
  );
  // Compares only the second dialog entry; for the collector's own order there must be none.
  expect(dialogs.said[1]).toBe(isOwn ? undefined : reason);
});

// False therefore also covers an unknown owner. What differs is that the failure is reported and
// no navigation follows.
it('says that it could not find out whose an order is, and leaves the collector on the page', async () => {
  findRecord.mockImplementation(offline);
  expect(await helper.isThisMyOrder('7')).toBe(false);
  expect(failures.tell).toHaveBeenCalledWith(expect.any(ErrorResponse));
  expect(went).not.toHaveBeenCalled();
});

// The weight is multiplied by the quantity and kept as text: 0.35 × 2 gives '0.700'. Without a
// weight it is '0.0', and without a quantity the line counts 1.
it.each([
  { weight: '0.35', qty: 2, total_weight: '0.700' },
  { weight: undefined, qty: undefined, total_weight: '0.0' },
])(
  'adds a product of $weight kg to an order as a line of $total_weight',
  async ({ weight, qty, total_weight }) => {
    saveRecord.mockImplementation(of);
    const product = { name: 'Café', sku: '789', cost: 9, price: 18.9, weight } as ProductModel;
    const order = record(OrderModel);
    // The last argument is the line being replaced; its id, '1' by default in `record`, is
    // expected back in `replaces`.
    const line = await firstValueFrom(helper.addProductToOrder(product, order, qty, record(OrderLineModel)));
    expect(line).toMatchObject({
      product,
      order,
      total_weight,
      quantity: qty ?? 1,
      quantity_fulfilled: 0,
      unit_cost: 9,
      unit_base_price: 0,
      unit_price: 18.9,
      replaces: '1',
    });
  },
);
