/*
 * Drives the picking page through its footer buttons, with the store, helper, navigation and
 * dialogs replaced by fakes. `open` builds one order line and the page around it, `tap` presses
 * buttons by name, and the checks then read the shown quantity, the dialogs' log and the calls of
 * `saveRecord`. The fakes and the page live in module variables, so `open` has to run before `tap`
 * or `shown`. Answers to dialogs are set before the taps that raise them.
 */
import { CUSTOM_ELEMENTS_SCHEMA, signal } from '@angular/core';
import { TestBed, type ComponentFixture } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { ErrorResponse, type AbstractModel, type ModelClass } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { OrderLineModel, ProductModel } from '@qov/plugins/store';
import { of, throwError } from 'rxjs';
import { FakeDialogs } from '../../../../kit/fake-dialogs.testing';
import { CollectorHelperService } from '../services/collector-helper.service';
import { ItemPickPage } from './item-pick.page';

/**
 * Succeeds by default by returning the record it was given. Tests that need a failure override one
 * call only.
 */
const saveRecord = vi.fn((record: OrderLineModel) => of(record));
/**
 * Builds a real model whose store can do nothing but save. The id is split off because the
 * constructor takes it beside the attributes, not among them.
 */
const record = <T extends AbstractModel>(
  model: ModelClass<T>,
  { id = '1', ...attributes }: { id?: string; [name: string]: unknown },
) => new model({ saveRecord } as unknown as BrevaneDataStore, { id, attributes });

const navigateBack = vi.fn(async () => true);
let dialogs: FakeDialogs;
let helper: Partial<CollectorHelperService>;
let page: ComponentFixture<ItemPickPage>;

interface Opened {
  line?: Partial<OrderLineModel>;
  unit_type?: string;
  found?: number;
  mayChange?: boolean;
  /** Changes to the line on the server since the page was opened. */
  since?: Partial<OrderLineModel>;
}

/**
 * With the defaults the page starts at 1 of 3: nothing saved earlier plus one just found. A
 * `found` of 0 would make the page navigate away instead of loading the line.
 */
async function open({ line, unit_type = 'regular', found = 1, mayChange = true, since }: Opened) {
  const picked = record(OrderLineModel, { quantity: 3, quantity_fulfilled: 0, ...line });
  picked.product = record(ProductModel, { name: 'Café', unit_type, weight: '0.3' });
  helper = {
    quantity_fulfilled: found,
    item_function: 'collect',
    addedLines: new Set(),
    isThisMyOrder: async () => true,
    tellUnsaved: vi.fn(),
  };
  // The first read, which loads the page, gets the line with its product. Later reads come from
  // `lineReady` and get a new record with `since` on top. That record is built at each call, so a
  // test can change `since` between two taps.
  const findRecord = vi
    .fn(() => of(record(OrderLineModel, { quantity_fulfilled: 0, ...line, ...since })))
    .mockReturnValueOnce(of(picked));
  const settings = { allow_order_changes: mayChange };
  const config = { storeSettings: signal(settings) };
  TestBed.configureTestingModule({
    providers: [
      dialogs.provider,
      { provide: BrevaneDataStore, useValue: { findRecord, createRecord: record } },
      { provide: CollectorHelperService, useValue: helper },
      { provide: NavController, useValue: { navigateBack } },
      { provide: QOVConfig, useValue: config },
    ],
  });
  // The tests use only the footer, which needs no other component.
  TestBed.overrideComponent(ItemPickPage, { set: { imports: [], schemas: [CUSTOM_ELEMENTS_SCHEMA] } });
  // The helper must be complete by now: the page copies `quantity_fulfilled` while it is
  // constructed and then sets it to 0 on the helper.
  page = TestBed.createComponent(ItemPickPage);
  page.componentRef.setInput('order', '9');
  page.componentRef.setInput('orderLine', '1');
  await page.whenStable();
}
/** Finds a button of the footer by its text or label. */
const button = (name: string) =>
  [...(page.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('ion-footer ion-button')].find(
    // Ionic moves the label to the button that it draws.
    ({ textContent, shadowRoot }) =>
      textContent.trim() === name || shadowRoot?.querySelector('button')?.ariaLabel === name,
  );
/**
 * Waits after each tap, so that the next button is looked up in the updated footer. A name that
 * matches no button makes the test fail here.
 */
async function tap(...names: string[]) {
  for (const name of names) {
    button(name)!.click();
    await page.whenStable();
  }
}
const shown = () =>
  (page.nativeElement as HTMLElement).querySelector('.quantity > button')!.textContent.replace(/\s/g, '');

// Clearing forgets the calls but keeps the implementations, so `saveRecord` still succeeds by
// default in the next test.
beforeEach(() => {
  vi.clearAllMocks();
  dialogs = new FakeDialogs();
});

const EXTRA = 'Atenção: Quantidade acima do pedido, deseja continuar?';
const REFUSED = 'Atenção: Ação não autorizada.';

// Each row starts at the saved quantity plus 1 found. With 1 saved, the count starts at 2 and one
// decrease gives 1; a second does nothing, as what is saved cannot be taken back. Going beyond the
// order asks each time after 'once', but a single time after 'always'. A line that replaces
// another is neither asked about nor refused.
it.each<Opened & { taps: string[]; answers?: unknown[]; ends: string; said?: string[] }>([
  { line: { quantity_fulfilled: 1 }, taps: ['Diminuir'], ends: '1/3' },
  { line: { quantity_fulfilled: 1 }, taps: ['Diminuir', 'Diminuir'], ends: '1/3' },
  { taps: ['Diminuir', 'Aumentar'], ends: '2/3' },
  { line: { quantity: 1 }, taps: ['Aumentar'], answers: [undefined], ends: '1/1', said: [EXTRA] },
  {
    line: { quantity: 1 },
    taps: ['Aumentar', 'Aumentar'],
    answers: ['once', 'once'],
    ends: '3/1',
    said: [EXTRA, EXTRA],
  },
  { line: { quantity: 1 }, taps: ['Aumentar', 'Aumentar'], answers: ['always'], ends: '3/1', said: [EXTRA] },
  { line: { quantity: 1 }, mayChange: false, taps: ['Aumentar'], ends: '1/1', said: [REFUSED] },
  { line: { quantity: 1, replaces: '7' }, mayChange: false, taps: ['Aumentar'], ends: '2' },
])('counts to $ends with $taps of $line', async ({ taps, answers = [], ends, said = [], ...opened }) => {
  dialogs.answers = answers;
  await open(opened);
  await tap(...taps);
  expect([shown(), dialogs.said]).toEqual([ends, said]);
});

it.each<Opened & { asked: string; saved: object }>([
  { found: 2, asked: '2 unid.', saved: { quantity_fulfilled: 2 } },
  { found: 3, asked: '3 unid.', saved: { quantity_fulfilled: 3, collected: 1 } },
  {
    unit_type: 'by_weight',
    found: 0.53204,
    asked: '532g',
    saved: { quantity_fulfilled: 0.532, collected: 1 },
  },
  {
    unit_type: 'weight_by_unit',
    found: 1.25,
    asked: '1.25Kg',
    saved: { quantity_fulfilled: 1.25, collected: 1 },
  },
])('saves $saved once the collector confirms $asked', async ({ asked, saved, ...opened }) => {
  await open(opened);
  await tap('Pronto');
  expect(dialogs.said).toEqual([`Separação: Confirmar a separação de ${asked} desse item?`, 'Processando']);
  // A row without `collected` expects it to be unset, so a partly picked line must not be marked
  // as done.
  expect(
    saveRecord.mock.calls.map(([{ quantity_fulfilled, collected }]) => ({ quantity_fulfilled, collected })),
  ).toEqual([{ collected: undefined, ...saved }]);
  expect(helper.pickedLine).toMatchObject(saved);
  expect(navigateBack).toHaveBeenCalledWith('/staff/collector/order-items/9/collect', { replaceUrl: true });
});

// `pickedLine` is set only after a successful save, so the page before cannot take over a quantity
// that the server refused.
it('stays on the page with the quantity when the save fails, and hands nothing on', async () => {
  saveRecord.mockReturnValueOnce(throwError(() => new ErrorResponse(500)));
  await open({ found: 2 });
  await tap('Pronto');
  expect(dialogs.said.at(-1)).toBe('Atenção: Ocorreu um erro na separação, tente novamente.');
  expect([shown(), helper.pickedLine, navigateBack.mock.calls]).toEqual(['2/3', undefined, []]);
});

it('shows the server’s message when the collector may no longer change the order', async () => {
  saveRecord.mockReturnValueOnce(throwError(() => new ErrorResponse(403)));
  await open({});
  await tap('Pronto');
  expect(helper.tellUnsaved).toHaveBeenCalledOnce();
});

// The page starts at 1, and the first tap finds 1 saved elsewhere, so it sends 2. That save gets
// no answer. When the next read shows 2, it equals the quantity sent last and is not added again,
// so 2 is sent once more.
it('adds to what another phone has picked meanwhile, but not to its own save without an answer', async () => {
  saveRecord.mockReturnValueOnce(throwError(() => new ErrorResponse(0)));
  const since = { quantity_fulfilled: 1 };
  await open({ since });
  await tap('Pronto');
  // Changes the same object that the fake store spreads at each read, which makes it look as if
  // the lost save had arrived.
  since.quantity_fulfilled = 2;
  await tap('Pronto');
  expect(saveRecord.mock.calls.map(([line]) => line.quantity_fulfilled)).toEqual([2, 2]);
});

// The check for a removed line comes before the confirmation, so its message is the only dialog.
it('saves nothing of a line that has been taken off the order', async () => {
  await open({ since: { cancelled: 1 } });
  await tap('Pronto');
  expect([dialogs.said, saveRecord.mock.calls]).toEqual([['Atenção: Este item não está no pedido.'], []]);
});

// The found quantity is added without a check when the page loads, so the limit is tested again at
// the end. With 3 saved, 3 + 1 = 4 exceeds the order of 3 and is refused; with 2 saved, 2 + 1 = 3
// just fits. Replacements and weighed products have no such limit.
it.each<Opened & { isRefused: boolean }>([
  { line: { quantity_fulfilled: 3 }, isRefused: true },
  { line: { quantity_fulfilled: 2 }, isRefused: false },
  { line: { quantity_fulfilled: 3, replaces: '7' }, isRefused: false },
  { line: { quantity_fulfilled: 3 }, unit_type: 'by_weight', isRefused: false },
])('lets nobody end beyond the order without the right to: $line', async ({ isRefused, ...opened }) => {
  await open({ mayChange: false, ...opened });
  await tap('Pronto');
  expect(dialogs.said.includes(REFUSED)).toBe(isRefused);
  expect(saveRecord).toHaveBeenCalledTimes(isRefused ? 0 : 1);
});
