/*
 * Runs the classes behind a collector's order list on real model records, with the store, dialogs,
 * navigation, scanner and collector service faked. A test first sets shared variables such as the
 * settings and the scanned code, then calls `open`, which builds the records, provides the fakes
 * and waits for the first load. It then acts on the list or the picking object as the page would,
 * and reads the outcome from the lines, the dialogs and the recorded navigation. Subjects hold
 * back refreshes and later pages, so that a test decides what arrives before or after a save.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { QueryResult, type AbstractModel, type ModelClass, type Query } from '@qov/core/data';
import { BarcodeScanner, BrevaneDataStore, type ConfigGroups } from '@qov/core/services';
import { OrderLineModel, OrderModel, ProductModel } from '@qov/plugins/store';
import { of, Subject } from 'rxjs';
import { FakeDialogs } from '../../../../kit/fake-dialogs.testing';
import { CollectorHelperService, type LineFilter } from '../services/collector-helper.service';
import { LineActions } from './line-actions';
import { LinePicking } from './line-picking';
import { OrderItems } from './order-items';

/**
 * The two extra fields describe the product, not the line: `open` copies them to the product
 * record with the line's `product_id`.
 */
type Line = Partial<OrderLineModel> & { unit_type?: string; base_price?: number };

const SKU = '0000000012345';
/** The barcode of a label for 1.5 kg, or for R$ 15.00, of the product `SKU`. */
const LABEL = '2123450001500';

/**
 * Names `store` before its declaration, which works because the body runs only once a test or a
 * fake calls it. The id is split off because the model's constructor takes it beside the
 * attributes.
 */
const record = <T extends AbstractModel>(
  model: ModelClass<T>,
  { id, ...attributes }: { id?: string | null; [name: string]: unknown },
) => new model(store as unknown as BrevaneDataStore, { id, attributes });

/**
 * By model class. Functions instead of arrays, so that each request builds new records, as a
 * server's answer would, and not the objects that a test has already changed.
 */
let answers: Map<unknown, () => AbstractModel[]>;
/** The server's answer when a list refreshes the lines that it shows. */
let fresh: Subject<QueryResult<AbstractModel>>;
/** Sends the lines page by page; while undefined, all lines come in one answer. */
let pages: Subject<QueryResult<AbstractModel>> | undefined;
/**
 * `readLines` compares `page` with `pages` to tell whether the order is whole, so the defaults,
 * page 1 of 1, stand for a complete answer.
 */
const pageOf = (records: AbstractModel[], page = 1, count = 1) =>
  new QueryResult(records, { meta: { pagination: { count: 0, page, pages: count } } });
const store = {
  findRecord: () => of(record(OrderModel, { id: '9' })),
  // Only the refresh in `updateQty` asks for order lines by id. The products are requested by id
  // too, so the model has to be checked as well.
  findAllPages2: (model: unknown, { filter }: Query) =>
    model === OrderLineModel && filter!.id__in ? fresh : of(new QueryResult(answers.get(model)!(), {})),
  // Reads `pages` at the time of the request, so a test can put in a new Subject before the list
  // is loaded again.
  findPageByPage: (model: unknown) => pages ?? of(pageOf(answers.get(model)!())),
  createRecord: record,
  saveRecord: of,
};

let dialogs: FakeDialogs;
let settings: ConfigGroups['store_manager_config'];
let scanned: string | undefined;
/**
 * Serves both directions of navigation; the tests tell them apart by the path and the options.
 */
const went = vi.fn(async () => true);
/**
 * `pickItem` leaves the quantity here for the line's page, and `comeBack` takes `pickedLine` from
 * here and clears it.
 */
const helper = {
  isThisMyOrder: vi.fn(async () => true),
  loadProductByBarcode: vi.fn((_code: string) => of<ProductModel | undefined>(undefined)),
  addProductToOrder: vi.fn(() => of(record(OrderLineModel, { id: '5' }))),
  quantity_fulfilled: 0,
  pickedLine: undefined as OrderLineModel | undefined,
};

/** Opens a list of the collector for an order with these lines. Lines and their products have the ids 1, 2, 3… */
async function open(filter: LineFilter, ...lines: Line[]) {
  // A line that nobody has worked on. It is spread before the test's own marks, so that those win.
  const untouched = {
    collected: 0,
    cancelled: 0,
    replaced: 0,
    not_found: 0,
    quantity: 3,
    quantity_fulfilled: 0,
  };
  // The line's own fields come last, so that a test can override the numbering: the `discount`
  // mark sets `product_id` to null, and `readLines` then drops the line.
  const numbered = lines.map((line, at) => ({ id: String(at + 1), product_id: String(at + 1), ...line }));
  answers = new Map<unknown, () => AbstractModel[]>([
    [OrderLineModel, () => numbered.map((line) => record(OrderLineModel, { ...untouched, ...line }))],
    [
      ProductModel,
      () =>
        numbered.map(({ product_id, product_name, unit_type, base_price }) =>
          record(ProductModel, { id: product_id!, name: product_name, unit_type, base_price }),
        ),
    ],
  ]);
  // Whether there is a scanner is decided here, so `scanned` must be set before `open` is called.
  TestBed.configureTestingModule({
    providers: [
      dialogs.provider,
      { provide: BrevaneDataStore, useValue: store },
      { provide: CollectorHelperService, useValue: helper },
      { provide: NavController, useValue: { navigateForward: went, navigateBack: went } },
      { provide: BarcodeScanner, useValue: { isAvailable: Boolean(scanned), scan: async () => scanned } },
    ],
  });
  // The classes call `inject` in their field initialisers, which throws outside an injection
  // context.
  const parts = TestBed.runInInjectionContext(() => {
    const items = new OrderItems(signal('9'), signal(filter));
    const picking = new LinePicking(items, signal(settings));
    return { items, picking, actions: new LineActions(items, picking, signal(settings)) };
  });
  // Runs the pending effects, which `toObservable` depends on. The timer after it lets queued
  // promise callbacks finish, so that dialogs and navigation caused by the first load can be
  // checked as soon as `open` returns.
  TestBed.tick();
  await new Promise((resolve) => setTimeout(resolve));
  return parts;
}

beforeEach(() => {
  // Forgets the recorded calls but keeps the implementations given above.
  vi.clearAllMocks();
  fresh = new Subject();
  pages = undefined;
  dialogs = new FakeDialogs();
  // A new object for each test, because the tests change its fields in place.
  settings = { allow_order_changes: true, variable_tag_spacer: '1', variable_tag_type: 'w' };
  scanned = undefined;
});

/**
 * States of a line by name. `short` has 2 of 3 pieces and still counts as open; `replaced` keeps
 * its `not_found` mark.
 */
const MARKS: Record<string, Line> = {
  waiting: {},
  short: { quantity_fulfilled: 2 },
  picked: { collected: 1 },
  missing: { not_found: 1 },
  replaced: { not_found: 1, replaced: 1 },
  removed: { cancelled: 1 },
  discount: { product_id: null },
};

// The last case stands for an unknown word in the URL: it shows all lines except the discount, and
// treats none of them as finished.
it.each<{ filter: LineFilter; shown: string; open: string }>([
  { filter: 'collect', shown: 'waiting, short', open: 'waiting, short' },
  { filter: 'missing', shown: 'missing, replaced, removed', open: 'missing' },
  { filter: 'ok', shown: 'picked', open: 'picked' },
  { filter: 'other' as LineFilter, shown: 'waiting, short, picked, missing, replaced, removed', open: 'all' },
])('lists as "$filter" what is $shown, with $open still to do', async ({ filter, shown, open: left }) => {
  const { items } = await open(
    filter,
    ...Object.entries(MARKS).map(([product_name, marks]) => ({ product_name, ...marks })),
  );
  const names = (lines: OrderLineModel[]) => lines.map(({ product_name }) => product_name).join(', ');
  expect(names(items.shown())).toBe(shown);
  expect(names(items.shown().filter((line) => !items.isDisabled(line)))).toBe(left === 'all' ? shown : left);
  expect(dialogs.said).toEqual([]);
});

// The first list has nothing to show, so `leave` gives the message, as picked and missing lines
// count as finished there. The second does show its removed line, so the message comes from
// `checkAllProcessed` after loading. The third is empty too, but a line still waits to be picked,
// so `leave` goes back without a message.
it.each<{ filter: LineFilter; lines: string[]; said: string[] }>([
  {
    filter: 'collect',
    lines: ['picked', 'missing', 'discount'],
    said: ['Atenção: Você terminou essa lista'],
  },
  { filter: 'missing', lines: ['picked', 'removed'], said: ['Atenção: Você terminou essa lista'] },
  { filter: 'ok', lines: ['waiting'], said: [] },
])('leads on from "$filter" when all is $lines', async ({ filter, lines, said }) => {
  await open(filter, ...lines.map((name) => MARKS[name]!));
  expect(dialogs.said).toEqual(said);
  expect(went).toHaveBeenCalledWith('/staff/collector/order-info/9', { replaceUrl: true });
});

it('groups the lines by their first category, in the order of the lines', async () => {
  const of = (...names: string[]) => names.map((name) => ({ id: name, name }));
  const { items } = await open(
    'collect',
    { categories: of('Frutas', 'Café') },
    { categories: [] },
    { categories: of('Café') },
    { categories: of('Frutas') },
  );
  expect(items.categories().map(({ name, lines }) => `${name}: ${lines.map(({ id }) => id)}`)).toEqual([
    'Frutas: 1,4',
    'Sem Categoria: 2',
    'Café: 3',
  ]);
});

const weighed = { product_sku: SKU, unit_type: 'by_weight' };

// The same label gives 1 for a product that isn't sold by weight, and 1.5 for one that is.
it.each<{ what: string; lines: Line[]; typed?: string; opened?: string; quantity?: number; said?: string[] }>(
  [
    { what: 'a line', lines: [{ product_sku: SKU }], opened: '1', quantity: 1 },
    { what: 'a weight', lines: [weighed], opened: '1', quantity: 1.5 },
    {
      what: 'two lines, one of which is picked',
      lines: [{ product_sku: SKU }, { product_sku: SKU }],
      opened: '2',
      quantity: 1,
    },
    { what: 'another product', lines: [{}], said: ['Atenção: Este item não está no pedido.'] },
  ],
)('a code that stands for $what opens it or says why not', async ({ lines, opened, quantity, said = [] }) => {
  scanned = LABEL;
  const { items, picking } = await open('collect', ...lines);
  // Marked after loading, since the "collect" list would not show a line that was already picked.
  // Both lines match the code, and `findLine` passes over the first because it is now disabled.
  if (lines.length > 1) items.shown()[0]!.collected = 1;
  await picking.scanBarcode();
  expect(dialogs.said).toEqual(said);
  expect(went.mock.calls).toEqual(opened ? [[`/staff/collector/order-pick/9/${opened}`]] : []);
  if (quantity) expect(helper.quantity_fulfilled).toBe(quantity);
});

// A price of 0 gives no usable weight. In the last case R$ 15.00 at R$ 6.00 would make 2.5 kg, but
// the product is no longer priced by the kilogram, so `processBarcode` drops the price and asks.
// An undefined answer is a closed dialog, after which no page opens.
it.each<{ typed?: string; quantity?: number; line: Line }>([
  { typed: '0,532', quantity: 0.532, line: { ...weighed, base_price: 0 } },
  { typed: undefined, quantity: undefined, line: { ...weighed, base_price: 0 } },
  // The shop sells it by the piece now.
  { typed: '2', quantity: 2, line: { product_sku: SKU, product_unit_type: 'by_weight', base_price: 6 } },
])('asks for the weight that a price does not tell: $typed', async ({ typed, quantity, line }) => {
  settings.variable_tag_type = 'p';
  scanned = LABEL;
  dialogs.answer = typed;
  const { picking } = await open('collect', line);
  await picking.scanBarcode();
  expect(dialogs.said).toEqual(['Peso']);
  expect(went).toHaveBeenCalledTimes(quantity ? 1 : 0);
  if (quantity) expect(helper.quantity_fulfilled).toBe(quantity);
});

it('lets the code decide where every item has to be scanned', async () => {
  settings.force_barcode_scan = true;
  scanned = LABEL;
  const { items, picking } = await open('collect', {}, { product_sku: SKU });
  await picking.prePicking(items.shown()[0]!);
  expect(went).toHaveBeenCalledWith('/staff/collector/order-pick/9/2');
});

// The cases follow the order of the checks: permission, scanner, product. Only the last one gets
// as far as the lookup, which must receive the product's code and not the whole label.
it.each<{ what: string; may: boolean; camera?: string; said: string }>([
  { what: 'it is forbidden', may: false, camera: LABEL, said: 'Atenção: Ação não autorizada.' },
  { what: 'there is no scanner', may: true, said: 'Error: Opção disponível apenas para celulares' },
  { what: 'no product has the code', may: true, camera: LABEL, said: 'Atenção: Produto não encontrado.' },
])('replaces nothing when $what', async ({ may, camera, said }) => {
  settings.allow_order_changes = may;
  scanned = camera;
  const { items, picking } = await open('missing', { not_found: 1 });
  await picking.addExtraOrReplaceItem(items.shown()[0]);
  expect(dialogs.said.at(-1)).toBe(said);
  expect(helper.loadProductByBarcode.mock.calls.map(([code]) => code)).toEqual(may && camera ? [SKU] : []);
});

// With nothing picked there is no question, so the answer false has no effect and the line is
// replaced. With 0.5 kg picked the question names 500g, and the refusal stops before the new line
// is added, so neither of the two saves happens.
it.each([
  { line: {}, answer: false, asked: undefined, isReplaced: true },
  { line: { quantity_fulfilled: 1 }, answer: true, asked: '1 unid.', isReplaced: true },
  {
    line: { quantity_fulfilled: 0.5, unit_type: 'by_weight' },
    answer: false,
    asked: '500g',
    isReplaced: false,
  },
])('asks to put $asked back before a line is replaced: $answer', async (trial) => {
  scanned = LABEL;
  dialogs.answer = trial.answer;
  // For one call only; later lookups find no product again.
  helper.loadProductByBarcode.mockReturnValueOnce(of(record(ProductModel, { id: '8' })));
  const { items, picking } = await open('missing', { not_found: 1, product_name: 'Leite', ...trial.line });
  await picking.addExtraOrReplaceItem(items.shown()[0]);
  const question = `Trocar Item: Devolva ${trial.asked} de Leite à prateleira.`;
  expect(dialogs.said.includes(question)).toBe(trial.asked !== undefined);
  expect(Boolean(items.shown()[0]!.replaced)).toBe(trial.isReplaced);
  expect(helper.addProductToOrder).toHaveBeenCalledTimes(trial.isReplaced ? 1 : 0);
});

it('keeps typed codes from an order that may not be changed, or is another collector’s', async () => {
  const { picking } = await open('missing', { not_found: 1 });
  helper.isThisMyOrder.mockResolvedValueOnce(false);
  await picking.manualReplacement();
  expect(dialogs.said).toEqual([]);
  // Takes effect without opening the list again, because the signal holds this same object and
  // `mayChangeOrder` reads the field at each call.
  settings.allow_order_changes = false;
  await picking.manualReplacement();
  expect(dialogs.said).toEqual(['Atenção: Ação não autorizada.']);
});

it('shows what the page of a line has saved, and nothing older than its own saves', async () => {
  const { items } = await open('collect', {}, {});
  const [picked, other] = items.shown();
  helper.pickedLine = record(OrderLineModel, { id: '1', quantity_fulfilled: 2 });
  // Takes over the quantity 2 at once, clears `pickedLine`, and starts a refresh that waits on
  // `fresh`.
  items.comeBack();
  expect([picked!.quantity_fulfilled, helper.pickedLine]).toEqual([2, undefined]);
  // The save cancels that refresh, so the older answer sent next, with `collected` 0, reaches
  // nobody. The second `comeBack` subscribes anew, and its answer is applied.
  await items.save(other!, { collected: 1 });
  fresh.next(new QueryResult([record(OrderLineModel, { id: '2', collected: 0 })], {}));
  expect(other!.collected).toBe(1);
  items.comeBack();
  fresh.next(new QueryResult([record(OrderLineModel, { id: '1', collected: 1 })], {}));
  expect(picked!.collected).toBe(1);
});

describe('an order of several pages', () => {
  const lineOf = (id: string, marks: Line = {}) =>
    record(OrderLineModel, { id, product_id: id, product_sku: id.padStart(13, '0'), ...marks });
  const settled = () => new Promise((resolve) => setTimeout(resolve));
  const ids = (items: OrderItems) =>
    items
      .shown()
      .map(({ id }) => id)
      .join();

  // Runs after the outer `beforeEach`, which has set `pages` to undefined.
  beforeEach(() => (pages = new Subject()));

  it('shows its first lines at once, and ends only when all have come', async () => {
    const { items, picking } = await open('collect');
    const first = [lineOf('1'), lineOf('2', { collected: 1 })];
    pages!.next(pageOf(first, 1, 3));
    await settled();
    expect(ids(items)).toBe('1');
    // The only visible line is now done, but the order isn't whole, so `checkAllProcessed` works
    // on an empty list and says nothing.
    await items.save(items.shown()[0]!, { collected: 1 });
    await items.checkAllProcessed();
    expect(dialogs.said).toEqual([]);

    dialogs.answer = '0000000000004';
    const typing = picking.manualBarcode();
    await settled();
    pages!.next(pageOf([...first, lineOf('3')], 2, 3));
    await settled();
    expect(ids(items)).toBe('1');
    pages!.next(pageOf([...first, lineOf('3'), lineOf('4')], 3, 3));
    await typing;
    expect(ids(items)).toBe('1,3,4');
    expect(went).toHaveBeenCalledWith('/staff/collector/order-pick/9/4');
  });

  it('decides on missing lines when all have come, for what replaces them stands last', async () => {
    const { items } = await open('missing');
    pages!.next(pageOf([lineOf('1', { not_found: 1 })], 1, 2));
    await settled();
    // The line would belong in this list, but `read` emits nothing for "missing" before the last
    // page.
    expect(items.loaded.hasValue()).toBe(false);
  });

  it('keeps its first lines when the rest fails, and what is saved while it is read again', async () => {
    const { items, picking } = await open('collect');
    pages!.next(pageOf([lineOf('1')], 1, 2));
    await settled();
    expect(ids(items)).toBe('1');
    // `readLines` passes the error on as a value, so the first lines stay, now with a failure and
    // still not whole.
    pages!.error(new Error('offline'));
    await settled();
    expect([ids(items), items.isWhole()]).toEqual(['1', false]);

    pages = new Subject();
    dialogs.answer = '0000000000002';
    const typing = picking.manualBarcode();
    await vi.waitFor(() => expect(pages!.observed).toBe(true));
    await items.save(items.shown()[0]!, { collected: 1 });
    pages.next(pageOf([lineOf('1'), lineOf('2')], 2, 2));
    // The stream in `read` combines the order with the pages, so it completes only when the pages
    // do.
    pages.complete();
    await typing;
    expect([ids(items), items.shown()[0]!.collected]).toEqual(['1,2', 1]);
    expect(went).toHaveBeenCalledWith('/staff/collector/order-pick/9/2');
  });
});
