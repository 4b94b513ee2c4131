/*
 * Runs the records of carts, orders, payments and bookings against a fake HTTP backend and
 * compares the requests they send and the values they show. Records come either from
 * `createRecord` or from `read`, which loads them through a flushed response and so also covers
 * the conversion of server data. `expectBody` then takes the pending request of a save and returns
 * its data. Clock and time zone are faked in some tests and restored after each one.
 */
import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { AbstractModel, ModelClass } from '@qov/core/data';
import { MEDIA_MODELS } from '@qov/core/media';
import { addModels, BrevaneDataStore } from '@qov/core/services';
import { CARRIER_MODELS, StoreCarrierManualModel } from '@qov/plugins/store_carrier_manual';
import { PaymentPixModel, PIX_MODELS, SantanderPixModel } from '@qov/plugins/store_payment_pix';
import { CATALOG_MODELS } from './catalog-models';
import {
  BankModel,
  BookingRulesModel,
  BookingSlotModel,
  CartModel,
  CreditCardModel,
  ORDER_MODELS,
  OrderLineModel,
  OrderModel,
  OrderStepModel,
  PaymentMethodModel,
  type PaymentOfflineModel,
  StorePostalCodeRangeModel,
} from './order-models';

// The carrier and PIX classes live in other plugins, so they are registered here as well. The
// responses below name them only by type, as in `PaymentPix`.
addModels(MEDIA_MODELS, CATALOG_MODELS, ORDER_MODELS, CARRIER_MODELS, PIX_MODELS);

interface Resource {
  type: string;
  id: string;
  attributes?: Record<string, unknown>;
  relationships?: Record<string, unknown>;
}

const link = (type: string, id: string) => ({ data: { type, id } });

describe('the records of orders', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
  });
  afterEach(() => {
    // Fails the test if a request is still pending that no `expectOne` has claimed, so an
    // unexpected extra save does not go unnoticed.
    server.verify();
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  function read<T extends AbstractModel>(model: ModelClass<T>, data: Resource, included: Resource[] = []): T {
    let record!: T;
    store.findRecord(model, data.id).subscribe((found) => (record = found));
    // `flush` answers synchronously, so the subscriber above has set `record` before the return.
    // The path comes from the class that was asked for, while `data.type` may name a more specific
    // kind.
    server.expectOne(`/api/${model.endpoint}/${data.id}`).flush({ data, included });
    return record;
  }
  const expectBody = (url: string) => server.expectOne(url).request.body.data;

  it.each([
    { loaded: 'without its lines', included: [] },
    { loaded: 'before a line was added', included: [{ type: 'OrderLine', id: '1' }] },
  ])('keeps the lines of an order that staff loaded $loaded and save', ({ included }) => {
    const relationships = { lines: { data: [{ type: 'OrderLine', id: '1' }] }, user: link('User', '2') };
    const order = read(OrderModel, { type: 'Order', id: '5', relationships }, included);
    // Only lines found in `included` become records: none in the first case, one in the second.
    expect(order.lines?.length ?? 0).toBe(included.length);
    order.step = store.createRecord(OrderStepModel, { id: '3' });
    order.save().subscribe();
    // Compares the whole object, so the test fails if `lines` or `user` goes out with the changed
    // `step`. A list that is only partly loaded must not reach the server as if it were complete.
    expect(expectBody('/api/store/order/5').relationships).toEqual({ step: link('OrderStep', '3') });
  });

  it('builds the kinds of payment and shipping methods that a cart names, and reads them through the base', () => {
    const cart = read(
      CartModel,
      {
        type: 'Cart',
        id: '1',
        relationships: {
          payment_method: link('PaymentPix', '4'),
          shipping_method: link('StoreCarrierManual', '6'),
        },
      },
      [
        { type: 'PaymentPix', id: '4', attributes: { display_name: 'PIX', payment_type: 'wire' } },
        { type: 'StoreCarrierManual', id: '6', attributes: { name: 'Entrega', method_type: 'delivery' } },
      ],
    );
    expect(cart.payment_method).toBeInstanceOf(PaymentPixModel);
    expect(cart.payment_method!.toString()).toBe('(4) - PIX');
    expect(cart.shipping_method).toBeInstanceOf(StoreCarrierManualModel);
    expect(cart.shipping_method!.method_type).toBe('delivery');

    // Asks for the base class, but the answer says `PaymentOffline`. The field
    // `offline_payment_type` is readable only if the record keeps what that kind adds.
    const cash = read(PaymentMethodModel, {
      type: 'PaymentOffline',
      id: '7',
      attributes: { offline_payment_type: 'cash' },
    });
    expect((cash as PaymentOfflineModel).offline_payment_type).toBe('cash');
    cart.payment_method = cash;
    cart.save().subscribe();
    // The link carries the type that the relation declares, not that of the record assigned to it:
    // a `PaymentOffline` with id 7 goes out as `PaymentMethod` 7.
    expect(expectBody('/api/store/cart/1').relationships.payment_method).toEqual(link('PaymentMethod', '7'));
  });

  it('shows the general fields of a PIX method first and links any bank as the base integration', () => {
    const bank = store.createRecord(SantanderPixModel, { id: '9', alias: 'Loja', bank: 'Santander' });
    expect(bank.toString()).toBe('Loja - Santander [ID: 9]');
    const pix = store.createRecord(PaymentPixModel, { id: '4', pix_integration: bank });
    const form = pix.getForm();
    // Counts the fields in the first group of each of the three columns. Adding a field to one of
    // these sections, or moving it, changes these numbers.
    expect(form.displayGroups.map(({ groups }) => groups[0]!.fields!.length)).toEqual([11, 1, 1]);
    form.generateForm();
    form.populateForm(pix);
    form.updateModel(pix);
    pix.save().subscribe();
    expect(expectBody('/api/store/payment/4').relationships.pix_integration).toEqual(
      link('IntegrationPix', '9'),
    );
  });

  it('saves a new price range along with its new carrier', () => {
    const carrier = store.createRecord(StoreCarrierManualModel, { name: 'Moto' });
    const form = carrier.getForm();
    expect(form.displayGroups.map(({ groups }) => groups[0]!.fields!.length)).toEqual([6, 6, 1, 1, 1, 1]);
    carrier.store_postal_codes = [store.createRecord(StorePostalCodeRangeModel, { price: '9.90' })];
    carrier.saveAll().subscribe();
    // The carrier has to be answered first: the range can name its carrier only once the server
    // has given it the id 8. This is why the second request is looked for after the flush.
    server.expectOne('/api/store/shipping-method').flush({ data: { type: 'StoreCarrierManual', id: '8' } });
    expect(expectBody('/api/store/store-postal-code-range').relationships).toEqual({
      storecarriermanual: link('StoreCarrierManual', '8'),
    });
  });

  it('asks for the hours, the lead time and the capacity of a booking rule', () => {
    const form = store.createRecord(BookingRulesModel).getForm();
    form.generateForm();
    const invalid = Object.keys(form.controls).filter((name) => form.controls[name]!.invalid);
    // The order counts too: the names come in the order in which the controls were added to the
    // form.
    expect(invalid).toEqual(['time_start', 'time_end', 'safe_time', 'max_per_slot']);
    const offered = form.getFormFieldByName('interval')!.options as { id: number; name: string }[];
    // The ids are minutes in steps of 30, and the names show the same time in hours: 90 is 1h 30,
    // and 240, the last one, is 4h 00.
    expect(offered.map(({ id, name }) => `${id}: ${name}`).join(', ')).toBe(
      '30: 0h 30, 60: 1h 00, 90: 1h 30, 120: 2h 00, 150: 2h 30, 180: 3h 00, 210: 3h 30, 240: 4h 00',
    );
  });

  it.each([
    { end: 'is taken', answer: { data: { type: 'CreditCard', id: '2' } }, status: 200 },
    { end: 'is refused', answer: { errors: [] }, status: 400 },
  ])('forgets the number and the code of a card once it $end', ({ end, answer, status }) => {
    const card = store.createRecord(CreditCardModel, { alias: 'Casa', cc_number: '4111', cc_ccv: '123' });
    // The empty error handler is for the refused case. Without it RxJS would report the 400 as an
    // unhandled error.
    card.save().subscribe({ error: () => undefined });
    const request = server.expectOne('/api/store/credit-card');
    expect(request.request.body.data.attributes).toEqual({ alias: 'Casa', cc_number: '4111', cc_ccv: '123' });
    request.flush(answer, { status, statusText: end });
    card.alias = 'Trabalho';
    card.save().subscribe();
    // An accepted card has the id 2 and is saved at its own path. A refused one has no id yet, so
    // its second save goes to the collection again.
    const { attributes } = expectBody(`/api/store/credit-card${card.id ? '/2' : ''}`);
    // The second body holds just the new alias in both cases. After a refusal the number and code
    // must therefore be entered again before another attempt can contain them.
    expect([card.cc_number, card.cc_ccv, attributes]).toEqual([undefined, undefined, { alias: 'Trabalho' }]);
  });

  it('cancels a line at its own path and creates its replacement there, whatever the id holds', () => {
    const line = store.createRecord(OrderLineModel, { id: 'a/b' });
    line.cancel().subscribe();
    // The id is encoded as one path segment. A raw `a/b` would add a segment and address another
    // path.
    expect(server.expectOne('api/store/order-line/a%2Fb/cancel/').request.method).toBe('PATCH');
    line.replace(store.createRecord(OrderLineModel, { replaces: 'a/b' })).subscribe();
    const { method, body } = server.expectOne('api/store/order-line/a%2Fb/replace/').request;
    expect([method, body.data.attributes]).toEqual(['POST', { replaces: 'a/b' }]);
  });

  it.each([
    { found: [{ result: 'APROVADO' }, { result: 'REPROVADO' }], verdict: 'APROVADO' },
    { found: [], verdict: 'Error, no model' },
  ])('gives "$verdict" as the verdict of the fraud check', async ({ found, verdict }) => {
    const heard = vi.fn();
    store.createRecord(OrderModel, { id: '5' }).getFraudResult().subscribe(heard);
    // `getFraudResult` loads code with a dynamic import before it sends its request, so the
    // request can be expected only after that import has settled.
    await vi.dynamicImportSettled();
    server
      .expectOne('/api/fraud-consultation/consultation?filter[order__id]=5&fields=score%2Cmessage%2Cresult')
      .flush({ data: found.map((attributes, id) => ({ type: 'FraudConsultation', id, attributes })) });
    // Exactly one value is heard. With two consultations the first one decides, and with none the
    // text arrives as an ordinary value, not as an error.
    expect(heard.mock.calls).toEqual([[verdict]]);
  });

  it('writes the code of a bank with three digits', () => {
    expect(String(store.createRecord(BankModel, { name: 'X', code: 1 }))).toBe('X (001)');
  });

  describe('a booking slot', () => {
    // Loads the slot through a response instead of `createRecord`, so the day and times are parsed
    // from the server's strings.
    const slot = (attributes: Record<string, unknown>) =>
      read(BookingSlotModel, {
        type: 'BookingSlot',
        id: '1',
        attributes: { day: '2026-03-08', ...attributes },
      });

    it.each(['America/Sao_Paulo', 'Asia/Tokyo', 'Pacific/Honolulu'])(
      'shows the day and hours that the server wrote on a phone in %s',
      (zone) => {
        vi.stubEnv('TZ', zone);
        // Makes sure that the stub took effect; otherwise all three cases would silently run in
        // the machine's own zone.
        expect(Intl.DateTimeFormat().resolvedOptions().timeZone).toBe(zone);
        const { day, datetime_start, datetime_end } = slot({ time_start: '08:30:00', time_end: '24:00' });
        const shown = (time: Date | number) => new Date(time).toLocaleString('pt-BR');
        // JavaScript reads a bare date as midnight in UTC, which in São Paulo is 21:00 of the
        // evening before. The day must be local midnight instead.
        expect(shown(day)).toBe('08/03/2026, 00:00:00');
        expect(shown(datetime_start!)).toBe('08/03/2026, 08:30:00');
        // An end of `24:00` is midnight at the start of the next day, so a slot on the 8th ends on
        // the 9th.
        expect(shown(datetime_end!)).toBe('09/03/2026, 00:00:00');
        const column = BookingSlotModel.smartTableOptions.columns.day!;
        // The table must write the local day. In Tokyo local midnight is 15:00 UTC of the previous
        // day, so formatting in UTC would give the 7th.
        expect(column.valuePrepareFunction!(day, null)).toBe('2026-03-08');
      },
    );

    it('keeps its day and hours when the phone flies to another time zone', () => {
      vi.stubEnv('TZ', 'America/Sao_Paulo');
      const booked = slot({ time_start: '08:30:00' });
      // The first 21 characters of the text hold the date, hour and minute. The offset after them
      // is cut off because it differs between the zones.
      const shown = () =>
        [booked.day, new Date(booked.datetime_start!)].map((time) => time.toString().slice(0, 21));
      const before = shown();
      vi.stubEnv('TZ', 'America/Manaus');
      // A change of zone is no edit. If it marked the day as changed, the next save would send it.
      expect(booked.hasDirtyAttributes).toBe(false);
      expect(shown()).toEqual(before);
    });

    // The limit is now plus `safe_time`: at 9:00 with 120 minutes it is 11:00, so 10:59 is too
    // late and 11:00 is still allowed. With 0 minutes only the past is too late. A missing start
    // counts as too late, while a missing `safe_time` turns the check off, even for 8:00.
    it.each([
      { time_start: '10:59', safe_time: 120, late: true },
      { time_start: '11:00', safe_time: 120, late: false },
      { time_start: '08:59', safe_time: 0, late: true },
      { time_start: null, safe_time: 120, late: true },
      { time_start: '08:00', safe_time: null, late: false },
    ])('at nine, one from $time_start with $safe_time minutes is too late: $late', ({ late, ...times }) => {
      // Months count from 0, so 2 is March, the month of the slot's day. The hour is local, like
      // the slot's times.
      vi.useFakeTimers({ now: new Date(2026, 2, 8, 9) });
      expect(slot(times).in_safe_time).toBe(late);
    });
  });
});
