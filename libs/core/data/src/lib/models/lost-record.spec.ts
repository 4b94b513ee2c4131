/*
 * Plays through saves of new records whose answer never arrives, against a fake HTTP server. A
 * test loses a POST, saves the same record again, answers the list request that this second save
 * sends first, and then checks the request that follows: PATCH if a listed record was recognised
 * as the lost one, POST if not. The helpers in the suite each cover one of these steps and have to
 * run in that order.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AbstractModel, Attribute, BelongsTo, date, phoneStorage, setServerClock } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';

class Gift extends AbstractModel {
  static override readonly type: string = 'Gift';
  @Attribute() name!: string;
  @Attribute() price?: string;
  @Attribute(date) day?: Date;
  @Attribute() wrapping?: Record<string, unknown>;
  @Attribute() secret?: string;
  @BelongsTo(() => Gift) box?: Gift | null;
}
/** Like a cart. */
class Basket extends Gift {
  static override readonly type = 'Basket';
  /**
   * With an empty list `noteLost` keeps nothing, so `findLost` has nothing to look for and
   * completes without a request.
   */
  static override readonly recognisedBy = [];
}

describe('a new record of which the answer was lost', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
  });
  afterEach(() => {
    phoneStorage.clear();
    // Fails a test that leaves behind a request which no `expectOne` has picked up.
    server.verify();
  });

  const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();
  // Counts on across the tests, because the set of created records in `lost-record.ts` also lasts
  // for the whole run. A repeated id could be passed over as one created earlier.
  let lastId = 20;
  /** Each has another id: the app takes no record for a lost one that it has created itself. */
  const gift = (changes: object = {}, box = '7') => ({
    type: 'Gift',
    id: String(++lastId),
    attributes: {
      ...{
        name: '12',
        price: 5.5,
        day: '2030-05-01',
        wrapping: { colour: 'red' },
        created: ago(0),
        ...changes,
      },
    },
    relationships: { box: { data: { type: 'Gift', id: box } } },
  });
  // A network error leaves open whether the server has created the record, so what was sent is
  // kept for a later comparison.
  const lose = (record: AbstractModel) => {
    record.save().subscribe({ error: () => undefined });
    server.expectOne({ method: 'POST' }).error(new ProgressEvent('error'));
  };
  const sendAgain = (record: AbstractModel) => {
    record.save().subscribe({ error: () => undefined });
    // The question mark tells the list request from a POST, which goes to `/api/Gift` without a
    // query.
    return server.expectOne(({ url }) => url.startsWith('/api/Gift?'));
  };
  const sentAs = () => {
    // Matches any request and so fails unless exactly one is open, which also rules out a PATCH
    // and a POST together.
    const { method, url } = server.expectOne(() => true).request;
    return `${method} ${url}`;
  };
  const newGift = () =>
    store.createRecord(Gift, {
      ...{ name: '12', price: '5.50', day: new Date(2030, 4, 1), wrapping: { colour: 'red' }, secret: 'x' },
      box: '7',
    });

  // The record was sent with the price "5.50". Against the number 5.5 both are compared as
  // numbers; against the text "5.5" the trailing zero is dropped first. "012" keeps its leading
  // zero and differs from "12". An age of two minutes exceeds the one minute allowed for clock
  // errors.
  it.each([
    { found: 'holds the same in another format', is: gift(), isChanged: true },
    { found: 'has the price with other decimals', is: gift({ price: '5.5' }), isChanged: true },
    { found: 'has another text', is: gift({ name: '012' }), isChanged: false },
    { found: 'has other JSON data', is: gift({ wrapping: { colour: 'blue' } }), isChanged: false },
    { found: "is somebody else's", is: gift({}, '8'), isChanged: false },
    { found: 'is older', is: gift({ created: ago(2) }), isChanged: false },
    { found: 'tells no age', is: gift({ created: undefined }), isChanged: false },
  ])('is changed if the found one $found: $isChanged', ({ is, isChanged }) => {
    const record = newGift();
    lose(record);
    // The search compares what the lost save sent, still "12", so this later change doesn't
    // prevent a match.
    record.name = 'Glass';
    sendAgain(record).flush({ data: [is] });
    expect(sentAs()).toBe(isChanged ? `PATCH /api/Gift/${is.id}` : 'POST /api/Gift');
  });

  it('is found though the clock of the phone is fast', () => {
    // Puts the server an hour behind the phone. Measured by the phone's clock, the record below
    // would seem an hour older than the save and be rejected.
    setServerClock(new Date(ago(60)));
    const record = newGift();
    lose(record);
    const is = gift({ created: ago(60) });
    sendAgain(record).flush({ data: [is] });
    expect(sentAs()).toBe(`PATCH /api/Gift/${is.id}`);
  });

  it('is found by its links if nothing else was sent', () => {
    const record = store.createRecord(Gift, { box: '7' });
    lose(record);
    // No attribute was set, so the box decides. The wrong record comes first, so taking simply the
    // latest one would fail.
    const [other, is] = [gift({}, '8'), gift()];
    sendAgain(record).flush({ data: [other, is] });
    expect(sentAs()).toBe(`PATCH /api/Gift/${is.id}`);
  });

  it('is created again if the found one is an equal record that the app has created', () => {
    const [record, twin, is] = [newGift(), newGift(), gift()];
    lose(record);
    twin.save().subscribe();
    // The twin receives the id of `is`, which is thereby noted as created here. The search then
    // skips it, although content and time fit.
    server.expectOne({ method: 'POST' }).flush({ data: is });
    sendAgain(record).flush({ data: [is] });
    expect(sentAs()).toBe('POST /api/Gift');
  });

  it('is found by what an earlier try has sent, if that took effect after the next one had looked for it', () => {
    const record = newGift();
    lose(record);
    record.name = 'Glass';
    // The first search finds nothing, so "Glass" is posted and refused. The next save must search
    // again and still know the first attempt, since the record that turns up is named "12".
    sendAgain(record).flush({ data: [] });
    server.expectOne({ method: 'POST' }).flush({}, { status: 400, statusText: 'Bad Request' });
    const is = gift();
    sendAgain(record).flush({ data: [is] });
    expect(sentAs()).toBe(`PATCH /api/Gift/${is.id}`);
  });

  it('is not sent until the server has told whether it is there, or that the user may not know', () => {
    const record = newGift();
    record.save().subscribe().unsubscribe();
    // Unsubscribing cancels the request but leaves it listed in the test server. It must be picked
    // up here, or `sentAs` would find two requests.
    server.expectOne({ method: 'POST' });
    sendAgain(record).error(new ProgressEvent('error'));
    sendAgain(record).flush({}, { status: 401, statusText: 'Unauthorized' });
    // A broken connection or a 401 ends the save with an error, and the next one searches again.
    // Only a 403 lets the POST go out without a result.
    sendAgain(record).flush({}, { status: 403, statusText: 'Forbidden' });
    expect(sentAs()).toBe('POST /api/Gift');
  });

  it('is sent without a search where the class forbids it', () => {
    const basket = store.createRecord(Basket, { name: 'Picnic' });
    lose(basket);
    basket.save().subscribe();
    expect(sentAs()).toBe('POST /api/Basket');
  });
});
