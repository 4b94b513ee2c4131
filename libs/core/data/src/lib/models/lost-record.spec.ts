import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AbstractModel, Attribute, BelongsTo, date } from '@qov/core/data';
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
  afterEach(() => server.verify());

  const ago = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString();
  let lastId = 20;
  /** Each has another id: the app takes no record for a lost one that it knew before. */
  const gift = (changes: object = {}, box = '7') => ({
    type: 'Gift',
    id: String(++lastId),
    attributes: {
      ...{
        name: 'Cup',
        price: 5.5,
        day: '2030-05-01',
        wrapping: { colour: 'red' },
        created: ago(0),
        ...changes,
      },
    },
    relationships: { box: { data: { type: 'Gift', id: box } } },
  });
  const lose = (record: AbstractModel) => {
    record.save().subscribe({ error: () => undefined });
    server.expectOne({ method: 'POST' }).error(new ProgressEvent('error'));
  };
  const sendAgain = (record: AbstractModel) => {
    record.save().subscribe({ error: () => undefined });
    return server.expectOne(({ url }) => url.startsWith('/api/Gift?'));
  };
  const sentAs = () => {
    const { method, url } = server.expectOne(() => true).request;
    return `${method} ${url}`;
  };
  const newGift = () =>
    store.createRecord(Gift, {
      ...{ name: 'Cup', price: '5.50', day: new Date(2030, 4, 1), wrapping: { colour: 'red' }, secret: 'x' },
      box: '7',
    });

  it.each([
    { found: 'holds the same in another format', is: gift(), isChanged: true },
    { found: 'has another text', is: gift({ name: 'Mug' }), isChanged: false },
    { found: 'has other JSON data', is: gift({ wrapping: { colour: 'blue' } }), isChanged: false },
    { found: "is somebody else's", is: gift({}, '8'), isChanged: false },
    { found: 'is older', is: gift({ created: ago(20) }), isChanged: false },
    { found: 'tells no age', is: gift({ created: undefined }), isChanged: false },
  ])('is changed if the found one $found: $isChanged', ({ is, isChanged }) => {
    const record = newGift();
    lose(record);
    record.name = 'Glass';
    sendAgain(record).flush({ data: [is] });
    expect(sentAs()).toBe(isChanged ? `PATCH /api/Gift/${is.id}` : 'POST /api/Gift');
  });

  it('is created again if the found one was there before', () => {
    vi.useFakeTimers({ toFake: ['Date'] });
    const older = gift();
    store.findAll(Gift).subscribe();
    server.expectOne('/api/Gift').flush({ data: [older] });
    vi.advanceTimersByTime(1000);
    const record = newGift();
    lose(record);
    sendAgain(record).flush({ data: [older] });
    expect(sentAs()).toBe('POST /api/Gift');
    vi.useRealTimers();
  });

  it('is looked for until the server has told whether it is there', () => {
    const record = newGift();
    record.save().subscribe().unsubscribe();
    server.expectOne({ method: 'POST' });
    sendAgain(record).error(new ProgressEvent('error'));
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
