import { TestBed } from '@angular/core/testing';
import {
  AddressModel,
  ErrorResponse,
  QueryResult,
  type AbstractModel,
  type ModelClass,
} from '@qov/core/data';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { AuthUserService, BrevaneDataStore, PositionService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { DeliveryLineModel, DeliveryModel, OrderModel } from '@qov/plugins/store';
import { BehaviorSubject, defer, firstValueFrom, throwError, type Observable } from 'rxjs';
import { FakeDialogs } from '../../../../kit/fake-dialogs.testing';
import { DeliveryHelperService } from './delivery-helper.service';

const user = (id: string) => ({ id }) as UserModel;

/** A server with runs and stops, whose answers can get lost. */
class Server {
  runs: DeliveryModel[] = [];
  stops: DeliveryLineModel[] = [];
  /** The failures of the next requests, by `kind`. A "lost" request takes effect, but its answer never comes. */
  faults: Record<string, ('lost' | ErrorResponse)[]> = {};
  readonly sent: string[] = [];

  private answer<T>(kind: string, effect: () => T): Observable<T> {
    return defer(() => {
      this.sent.push(kind);
      const fault = this.faults[kind]?.shift();
      if (fault instanceof ErrorResponse) return throwError(() => fault);
      const outcome = effect();
      return fault ? throwError(() => new ErrorResponse(0)) : Promise.resolve(outcome);
    });
  }

  record<T extends AbstractModel>(model: ModelClass<T>, { id, ...members }: Record<string, unknown>): T {
    return Object.assign(new model(this.store, { id: id as string }), members);
  }

  private readRun(run: DeliveryModel): DeliveryModel {
    const { id, status } = run;
    const lines = this.stops.filter(({ delivery_list }) => delivery_list?.id === id);
    return this.record(DeliveryModel, { id, status, lines });
  }

  readonly store = {
    findAll: (model: unknown, { filter }: { filter: Record<string, string> }) =>
      this.answer(model === DeliveryModel ? 'find run' : 'find stops', () => {
        const found =
          model === DeliveryModel
            ? this.runs.filter(({ user }) => user?.id === filter.user).map((run) => this.readRun(run))
            : this.stops.filter(({ order }) => order?.id === filter.order_id);
        return new QueryResult<AbstractModel>(found, {});
      }),
    findRecord: (_model: unknown, id: string) =>
      this.answer('read run', () => this.readRun(this.runs.find((run) => run.id === id)!)),
    createRecord: (model: ModelClass, members: Record<string, unknown>) => this.record(model, members),
    saveRecord: (saved: AbstractModel) => {
      if (saved instanceof DeliveryModel && saved.id) return this.answer('save run', () => saved);
      const [kind, list] =
        saved instanceof DeliveryModel ? ['create run', this.runs] : ['create stop', this.stops];
      return this.answer(kind, () => {
        saved.id = `${list.length + 1}`;
        (list as AbstractModel[]).push(saved);
        return saved;
      });
    },
    deleteRecord: (_model: unknown, id: string) =>
      this.answer('delete stop', () => {
        this.stops = this.stops.filter((stop) => stop.id !== id);
      }),
  } as unknown as BrevaneDataStore;
}

const UNFINISHED =
  'Atenção: Você possui uma lista de entregas não finalizada, conclua essas entregas antes de adicionar novas';

let server: Server;
let dialogs: FakeDialogs;
let users: BehaviorSubject<UserModel | null>;
const locate = vi.fn();

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  server = new Server();
  dialogs = new FakeDialogs();
  users = new BehaviorSubject<UserModel | null>(user('7'));
  TestBed.configureTestingModule({
    providers: [
      dialogs.provider,
      { provide: AuthUserService, useValue: { userChanges: users } },
      { provide: BrevaneDataStore, useValue: server.store },
      { provide: ENVIRONMENT, useValue: { home: { lat: -23, lng: -46 } } },
      { provide: PositionService, useValue: { current: locate } },
    ],
  });
});

async function start(): Promise<DeliveryHelperService> {
  const helper = TestBed.inject(DeliveryHelperService);
  await vi.waitFor(() => expect(helper.deliveryList).toBeDefined());
  return helper;
}
const order = (id: string) =>
  server.record(OrderModel, { id, shipping_address: server.record(AddressModel, { id }) });
const ordersIn = (helper: DeliveryHelperService) => helper.ordersToDeliver.map((stop) => stop.order!.id);
const stopAt = (run: string, id: string, members = {}) =>
  server.stops.push(
    server.record(DeliveryLineModel, { id, order: order(id), delivery_list: { id: run }, ...members }),
  );

it('puts an order into the run and takes it out again', async () => {
  const helper = await start();
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  expect([ordersIn(helper), helper.getDotColour(order('a'))]).toEqual([['a'], 'dot-yellow']);
  await helper.addOrRemoveOrdersToDeliver(order('a'), true);
  expect(ordersIn(helper)).toEqual(['a']);
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  expect([ordersIn(helper), server.stops]).toEqual([[], []]);
});

it("leaves an order in another driver's run, and tells the driver who has tapped it", async () => {
  const helper = await start();
  stopAt('99', 'a');
  await helper.fillOrdersToDeliver([order('a')]);
  await helper.addOrRemoveOrdersToDeliver(order('a'), true);
  expect(dialogs.said).toEqual([]);
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  expect(dialogs.said).toEqual(['Ops.: Esse pedido já está em um itinerário.']);
  expect([ordersIn(helper), server.stops.length]).toEqual([[], 1]);
});

it('makes one stop of two quick taps', async () => {
  const helper = await start();
  await Promise.all([1, 2].map(() => helper.addOrRemoveOrdersToDeliver(order('a'))));
  expect([ordersIn(helper), server.stops.length]).toEqual([['a'], 1]);
});

it('takes an order out again whose stop it is still looking for', async () => {
  const helper = await start();
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  await Promise.all([helper.addOrRemoveOrdersToDeliver(order('a'), true), helper.cleanOrdersToDeliver()]);
  expect([ordersIn(helper), server.stops]).toEqual([[], []]);
});

it.each([
  { lost: 'create stop', before: [], after: ['a'] },
  { lost: 'delete stop', before: ['a'], after: [] },
])('shows what a lost answer to "$lost" has left', async ({ lost, before, after }) => {
  const helper = await start();
  if (before.length) await helper.addOrRemoveOrdersToDeliver(order('a'));
  server.faults = { [lost]: ['lost'] };
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  expect([ordersIn(helper), dialogs.said]).toEqual([after, []]);
});

it('does what the driver sees when the run could not be read after a lost answer', async () => {
  const helper = await start();
  server.faults = { 'create stop': ['lost'], 'read run': ['lost', 'lost'] };
  const failed = 'Ops.: Ocorreu um erro, por favor tente novamente mais tarde.';
  for (const said of [[failed], [failed, failed]]) {
    await helper.addOrRemoveOrdersToDeliver(order('a'));
    expect([ordersIn(helper), dialogs.said]).toEqual([[], said]);
  }
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  expect([ordersIn(helper), server.stops.length]).toEqual([['a'], 1]);
});

it('gives the reasons of the server once when it refuses several', async () => {
  const helper = await start();
  const refusal = new ErrorResponse(400, [{ detail: 'Não pode' }, { detail: 'Nunca' }]);
  server.faults = { 'create stop': [refusal, refusal] };
  await helper.fillOrdersToDeliver([order('a'), order('b'), order('c'), new OrderModel(server.store)]);
  expect([ordersIn(helper), dialogs.said]).toEqual([['c'], ['Ops.: Não pode, Nunca']]);
});

it('empties the run also of what is still on its way into it', async () => {
  const helper = await start();
  await Promise.all([helper.fillOrdersToDeliver(['a', 'b'].map(order)), helper.cleanOrdersToDeliver()]);
  expect([ordersIn(helper), server.stops]).toEqual([[], []]);
});

it('empties the run at once, and puts back what the server kept', async () => {
  const helper = await start();
  await helper.fillOrdersToDeliver(['a', 'b', 'c'].map(order));
  // This stop is deleted on the server already: it must not be created again.
  server.stops = server.stops.filter(({ id }) => id !== '1');
  server.faults = { 'delete stop': [new ErrorResponse(500)] };
  const cleaning = helper.cleanOrdersToDeliver();
  expect(ordersIn(helper)).toEqual([]);
  await cleaning;
  expect([ordersIn(helper), server.stops.length]).toEqual([['b'], 1]);
});

it.each([
  { status: 'draft', stops: ['a', 'b'] },
  { status: 'in_progress', stops: ['a', 'b'] },
  { status: 'in_progress', stops: [] },
])('says why nothing changes in a run that is $status with the stops $stops', async ({ status, stops }) => {
  server.runs = [server.record(DeliveryModel, { id: '1', user: user('7'), status })];
  stops.forEach((id, position) => stopAt('1', id, { position }));
  const helper = await start();
  await helper.addOrRemoveOrdersToDeliver(order('c'));
  await helper.fillOrdersToDeliver([order('c')]);
  await helper.cleanOrdersToDeliver();
  expect(ordersIn(helper)).toEqual(stops);
  expect(dialogs.said).toHaveLength(3);
  expect(new Set(dialogs.said)).toEqual(new Set([UNFINISHED]));
});

it('goes on with the next run after the last one was closed on another phone', async () => {
  server.runs = [server.record(DeliveryModel, { id: '1', user: user('7'), status: 'in_progress' })];
  const helper = await start();
  server.runs[0]!.status = 'complete';
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  await vi.waitFor(() => expect(helper.deliveryList?.id).toBe('2'));
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  expect(ordersIn(helper)).toEqual(['a']);
});

it('keeps the order in which the driver has put the stops when it reads them again', async () => {
  const helper = await start();
  await helper.fillOrdersToDeliver(['a', 'b'].map(order));
  helper.arrange([...helper.ordersToDeliver].reverse());
  stopAt('1', 'c');
  await helper.refresh();
  expect(ordersIn(helper)).toEqual(['b', 'a', 'c']);
});

it('shows the next driver nothing of the former run', async () => {
  const helper = await start();
  const seen: unknown[] = [];
  helper.deliveryChanges.subscribe((run) => seen.push(run.user?.id));
  await helper.addOrRemoveOrdersToDeliver(order('a'));
  helper.orderToInfo = order('a');
  const late = helper.addOrRemoveOrdersToDeliver(order('b'));
  users.next(user('8'));
  expect([helper.deliveryList, ordersIn(helper), helper.orderToInfo]).toEqual([undefined, [], null]);
  await late;
  await vi.waitFor(() => expect(helper.deliveryList?.user?.id).toBe('8'));
  expect([ordersIn(helper), seen]).toEqual([[], ['7', '8']]);
});

it('looks for the run again after it could not be found, and begins another for a closed one', async () => {
  server.faults = { 'find run': [new ErrorResponse(0)] };
  const helper = TestBed.inject(DeliveryHelperService);
  await vi.waitFor(() => expect(helper.run.error()).toBeTruthy());
  await helper.refresh();
  expect([helper.deliveryList?.id, helper.run.error()]).toEqual(['1', undefined]);
  server.runs[0]!.status = 'complete';
  server.faults = { 'create run': [new ErrorResponse(0)] };
  await helper.refresh();
  expect([helper.run.hasValue(), helper.run.error()]).toEqual([false, new ErrorResponse(0)]);
  await helper.refresh();
  expect(helper.deliveryList).toMatchObject({ id: '2', status: 'draft' });
});

it('gives zeros for an address that cannot be found, and the shop’s place for a phone without one', async () => {
  const helper = await start();
  const address = server.record(AddressModel, { id: '1', latitude: 0, longitude: -46.5 });
  server.faults = { 'read run': [new ErrorResponse(404)] };
  expect(await firstValueFrom(helper.getCoordinates(address))).toEqual({ lat: 0, lng: 0 });
  address.latitude = -23.5;
  expect(await firstValueFrom(helper.getCoordinates(address))).toEqual({ lat: -23.5, lng: -46.5 });
  locate.mockRejectedValue(new Error('refused'));
  expect(await helper.getDeviceLocation()).toEqual({ lat: -23, lng: -46 });
});
