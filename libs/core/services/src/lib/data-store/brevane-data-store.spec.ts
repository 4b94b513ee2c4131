/*
 * Runs the data store against a mocked HTTP backend with a small model of shelves, boxes and
 * stickers. Most tests get records from `createRecord` or from a flushed answer, change them, and
 * then read in the body of the next request what the store took for a change. Answers are flushed
 * by hand, so a test decides their order and can change records while a save is still on its way.
 * The later tests read lists in pages and check how addresses are built.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  type ErrorResponse,
  HasMany,
  type QueryResult,
} from '@qov/core/data';
import { BrevaneDataStore } from './brevane-data-store';
import type { Resource } from './document';

class Shelf extends AbstractModel {
  /**
   * Typed as `string` because the literal type 'Shelf' would not let `WallShelf` override it with
   * its own name.
   */
  static override readonly type: string = 'Shelf';
  static override readonly endpoint = 'store/shelf';
  @Attribute() label!: string;
  @HasMany() box?: Box[];
}
class Box extends AbstractModel {
  static override readonly type = 'Box';
  @Attribute() label!: string;
  @Attribute() data?: Record<string, unknown>;
  @Attribute(date) packed?: Date;
  @Attribute() colour = 'white';
  @BelongsTo() shelf?: Shelf | null;
  /**
   * No model is called owner, so the link names its class itself. The function puts off reading
   * `Box` until the class exists.
   */
  @BelongsTo(() => Box) owner?: Box | null;
  @HasMany(() => Box) parts?: Box[];
  @HasMany() stickers?: Sticker[];
  @HasMany(undefined, undefined, { keptByServer: true }) dents?: Box[];
  /**
   * Declared, but not as an attribute: an answer that brings `is_open` must leave it alone,
   * whereas a member unknown to the class, such as `weight`, is taken over.
   */
  is_open = false;
}
class WallShelf extends Shelf {
  static override readonly type = 'WallShelf';
}
class Sticker extends AbstractModel {
  static override readonly type = 'Sticker';
  @Attribute() text?: string;
  @BelongsTo() box?: Box | null;
}

/**
 * One page of a list, with its number and the total of pages. `count` is 9 whatever the page
 * holds.
 */
const pageOf = (page: number, pages: number, ...ids: string[]) => ({
  data: ids.map((id) => ({ type: 'Box', id })),
  meta: { pagination: { count: 9, page, pages } },
});

describe('BrevaneDataStore', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [BrevaneDataStore, provideHttpClient(), provideHttpClientTesting()],
    });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
    // The classes that the store can build from an answer. Sticker can be left out, as no answer
    // in these tests contains one.
    vi.spyOn(BrevaneDataStore.config, 'models', 'get').mockReturnValue({ Shelf, Box, WallShelf });
  });
  // Fails a test in which a request went out that no line expected. One that was expected may stay
  // unanswered.
  afterEach(() => server.verify());

  // Gives box 1 as an answer with these members would make it. The flush calls the subscriber at
  // once, so `box` is set before the return.
  const read = (resource: Partial<Resource>, included?: Resource[]): Box => {
    let box!: Box;
    store.findRecord(Box, '1').subscribe((record) => (box = record));
    server.expectOne('/api/Box/1').flush({ data: { type: 'Box', id: '1', ...resource }, included });
    return box;
  };
  // Takes the open request at this address and gives the resource it sends. The request stays
  // unanswered, so that save does not end.
  const expectSave = (url: string) => server.expectOne(url).request.body.data;

  it('links records within one answer and keeps what the class does not declare', () => {
    const box = read(
      {
        attributes: { label: 'A', weight: 3, is_open: true, packed: '2026-12-24' },
        relationships: {
          shelf: { data: { type: 'WallShelf', id: '7' } },
          owner: { data: { type: 'Box', id: '8' } },
          parts: { data: [{ type: 'Box', id: '1' }] },
        },
      },
      [
        {
          type: 'WallShelf',
          id: '7',
          attributes: { label: 'Wall' },
          relationships: { box: { data: [{ type: 'Box', id: '1' }] } },
        },
      ],
    );
    // The type in the link decides on the class: the member is declared as a Shelf, but the answer
    // names a WallShelf.
    expect(box.shelf).toBeInstanceOf(WallShelf);
    expect(box.shelf!.box).toEqual([box]);
    // Box 1 names itself as its part, and the link must lead to the same object, not to a copy.
    expect(box.parts![0]).toBe(box);
    // Box 8 is known by its identifier alone. It gets an id but no label, and does not count as
    // changed.
    expect([box.owner!.id, box.owner!.label, box.owner!.hasDirtyAttributes]).toEqual(['8', undefined, false]);
    expect((box as unknown as { weight: number }).weight).toBe(3);
    expect(box.is_open).toBe(false);
    // A date without a time means local midnight. `new Date('2026-12-24')` would be midnight in
    // UTC, which is still 23 December west of Greenwich.
    expect(box.packed).toEqual(new Date(2026, 11, 24));
    expect(box.hasDirtyAttributes).toBe(false);
  });

  it('saves only what changed, and no link known from an identifier alone', () => {
    const box = read({
      attributes: { label: 'A', packed: '2026-12-24', data: { a: 1 } },
      relationships: {
        shelf: { data: { type: 'Shelf', id: '7' } },
        parts: { data: [{ type: 'Box', id: '2' }] },
      },
    });
    // This changes the object in place, without an assignment that a setter could notice. The
    // object is then sent whole, a: 1 included, while the unchanged label and date stay out.
    box.data!.b = 2;
    box.save().subscribe();
    expect(expectSave('/api/Box/1')).toEqual({ type: 'Box', id: '1', attributes: { data: { a: 1, b: 2 } } });

    // Shelf 7 was no more than an identifier, yet removing it is a change of the app's own and
    // must be sent. `parts` stays out as before.
    box.shelf = null;
    box.save().subscribe();
    expect(expectSave('/api/Box/1').relationships).toEqual({ shelf: { data: null } });
  });

  it('keeps what the app changes while a save is on its way', () => {
    const box = store.createRecord(Box, { label: 'A', shelf: store.createRecord(Shelf, { id: '7' }) });
    box.save().subscribe();
    // The body checked below still holds 'A': it was made when the save began, not when the test
    // looks at it.
    box.label = 'B';
    const request = server.expectOne('/api/Box');
    // `colour` is missing although it holds 'white': a default of the class is not sent.
    expect(request.request.body.data).toEqual({
      type: 'Box',
      attributes: { label: 'A' },
      relationships: { shelf: { data: { type: 'Shelf', id: '7' } } },
    });
    // The answer fills in the id and the colour, which the app has not touched, but its 'A' must
    // not replace the newer 'B'.
    request.flush({ data: { type: 'Box', id: '5', attributes: { label: 'A', colour: 'red' } } });
    expect([box.id, box.label, box.colour]).toEqual(['5', 'B', 'red']);

    box.save().subscribe({ error: () => undefined });
    const second = server.expectOne('/api/Box/5');
    // The first answer confirmed the shelf, so the label alone is left to send. The refusal that
    // follows confirms nothing, and 'B' remains a change.
    expect(second.request.body.data.attributes).toEqual({ label: 'B' });
    second.flush({ errors: [{ detail: 'Não', status: '400' }] }, { status: 400, statusText: 'Bad' });
    expect(box.hasDirtyAttributes).toBe(true);
  });

  it('takes back what was changed since the last answer, links and lists changed in place included', () => {
    const resource = {
      attributes: { label: 'A', data: { a: 1 } },
      relationships: {
        shelf: { data: { type: 'Shelf', id: '7' } },
        parts: { data: [{ type: 'Box', id: '2' }] },
      },
    };
    const box = read(resource, [
      { type: 'Shelf', id: '7' },
      { type: 'Box', id: '2' },
    ]);
    const [shelf, part] = [box.shelf, box.parts![0]!];
    // Covers the ways to change a record: a new value, an object changed in place, a link removed,
    // a link set, a list added to and a list assigned.
    const change = () => {
      box.label = 'B';
      box.data!.a = 2;
      box.shelf = null;
      box.owner = part;
      box.parts!.push(store.createRecord(Box));
      box.dents = [part];
    };
    change();
    box.discardChanges();
    expect([box.label, box.data, box.shelf]).toEqual(['A', { a: 1 }, shelf]);
    // `owner` was not in the answer and returns to undefined, and the added box leaves `parts`.
    // `dents`, declared with `keptByServer`, keeps the list that the app gave it.
    expect([box.owner, box.parts, box.dents]).toEqual([undefined, [part], [part]]);

    change();
    box.save().subscribe();
    // An answer without attributes still confirms what was sent. The state to return to is now
    // label 'B', a: 2, no shelf and `part` as owner, which the last check finds after two further
    // changes.
    server.expectOne('/api/Box/1').flush({ data: { type: 'Box', id: '1' } });
    box.label = 'C';
    box.owner = null;
    box.discardChanges();
    expect([box.label, box.data, box.shelf, box.owner]).toEqual(['B', { a: 2 }, null, part]);
  });

  it('has no changes as soon as the error handler of a refused save discards them', () => {
    const box = read({ attributes: { label: 'A' } });
    // A `computed` keeps its result until something it has read changes. It is read once before
    // the save, so it turns false in the handler only if the discard reaches it there.
    const isChanged = computed(() => box.hasDirtyAttributes);
    box.label = 'B';
    const seen = [isChanged()];
    box.save().subscribe({
      error: () => {
        box.discardChanges();
        seen.push(isChanged());
      },
    });
    server.expectOne('/api/Box/1').flush(null, { status: 400, statusText: 'Bad' });
    expect([...seen, box.label]).toEqual([true, false, 'A']);
  });

  // Each outcome holds the failure's `leavesDoubt`, the id, and whether changes are left. After an
  // empty answer nobody knows whether the server stored the box, so the save fails, no id is set
  // and the label still waits to be saved.
  it.each([
    { answer: null, outcome: [true, undefined, true] },
    { answer: { data: { type: 'Box', id: '1' } }, outcome: [undefined, '1', false] },
  ])('takes a new record for stored only if the answer holds it: $answer', ({ answer, outcome }) => {
    const box = store.createRecord(Box, { label: 'A' });
    let failure: ErrorResponse | undefined;
    box.save().subscribe({ error: (why: ErrorResponse) => (failure = why) });
    server.expectOne({ method: 'POST', url: '/api/Box' }).flush(answer);
    expect([failure?.leavesDoubt, box.id, box.hasDirtyAttributes]).toEqual(outcome);
  });

  it('returns a new record to what it was created with', () => {
    const shelf = store.createRecord(Shelf, { id: '7' });
    const box = store.createRecord(Box, { label: 'A', shelf });
    Object.assign(box, { label: 'B', colour: 'red', shelf: null });
    box.discardChanges();
    // Discarding goes back to the arguments of `createRecord`, and to the class default for
    // `colour`. The box still counts as changed because the server does not have it yet.
    expect([box.label, box.colour, box.shelf, box.hasDirtyAttributes]).toEqual(['A', 'white', shelf, true]);
  });

  it('tells templates of a change to the record they show, and of no other', () => {
    const [box, other] = [store.createRecord(Box, { label: 'A' }), store.createRecord(Box, { label: 'B' })];
    const drawn = vi.fn(() => box.label);
    const view = computed(drawn);
    // This first read runs the function and records what it depends on. The change to `other` must
    // leave that result in place, so the count stays at one until `box` itself changes.
    view();
    other.label = 'C';
    view();
    expect(drawn).toHaveBeenCalledTimes(1);
    box.label = 'D';
    expect(view()).toBe('D');
  });

  it('saves a record and then its new children, linked by the type of the record or of its base', () => {
    const shelf = store.createRecord(WallShelf, { label: 'S' });
    const existing = store.createRecord(Box, { id: '4', label: 'changed' });
    shelf.box = [store.createRecord(Box, { label: 'new' }), existing];
    const saved = vi.fn();
    shelf.saveAll().subscribe(saved);
    const parent = server.expectOne('/api/store/shelf');
    // Box 4 can be named in the parent's request because it has an id. The new box has none and
    // follows on its own. The changed label of box 4 is not sent at all, as `saveAll` takes just
    // the new children along.
    expect(parent.request.body.data.relationships).toEqual({ box: { data: [{ type: 'Box', id: '4' }] } });
    parent.flush({ data: { type: 'WallShelf', id: '9' } });
    const child = server.expectOne('/api/Box');
    // The child could not be sent earlier, for its link needs the id 9 from the parent's answer.
    // The member is `shelf`, after the base class, while the identifier has the record's own type.
    expect(child.request.body.data.relationships).toEqual({
      shelf: { data: { type: 'WallShelf', id: '9' } },
    });
    child.flush({ data: { type: 'Box', id: '10' } });
    expect(saved).toHaveBeenCalledWith(shelf);
  });

  it('adds a saved record to the list of its owner, whose own save does not send it as the whole list', () => {
    // Box is registered here under a key that differs from its type, and the way back from the box
    // to `shelf.box` must be found all the same.
    vi.spyOn(BrevaneDataStore.config, 'models', 'get').mockReturnValue({ Shelf, box: Box });
    const shelf = store.createRecord(Shelf, { id: '7' });
    const box = store.createRecord(Box, { shelf });
    box.save().subscribe();
    server.expectOne('/api/Box').flush({ data: { type: 'Box', id: '5' } });
    expect(shelf.box).toEqual([box]);
    shelf.save().subscribe();
    expect(expectSave('/api/store/shelf/7').relationships).toBeUndefined();
  });

  it('saves a child once it is filled in, and again if its save failed, and lets the others go on', () => {
    const shelf = store.createRecord(Shelf, { label: 'S' });
    const refused = store.createRecord(Box, { label: 'refused' });
    const other = store.createRecord(Box, { label: 'other' });
    // It has no values yet, so the first round passes over it. It is sent once its label is set
    // below.
    const empty = store.createRecord(Box);
    shelf.box = [refused, other, empty];
    const failed = vi.fn();
    shelf.saveAll().subscribe({ error: failed });
    server.expectOne('/api/store/shelf').flush({ data: { type: 'Shelf', id: '9' } });
    const [first, second] = server.match('/api/Box');
    first!.flush({}, { status: 400, statusText: 'Error' });
    second!.flush({ data: { type: 'Box', id: '11' } });
    expect(failed).toHaveBeenCalledOnce();
    // One refusal does not stop the other box from getting its id. The refused box keeps its link
    // to the shelf, which the next round sends again.
    expect([other.id, refused.shelf]).toEqual(['11', shelf]);

    empty.label = 'filled';
    shelf.saveAll().subscribe();
    server.expectOne('/api/store/shelf/9').flush({ data: { type: 'Shelf', id: '9' } });
    // The second round saves the shelf by its id and then the two boxes that still have none.
    // `other` got id 11 in the first round and is not repeated.
    expect(server.match('/api/Box').map(({ request }) => request.body.data)).toMatchObject(
      ['refused', 'filled'].map((label) => ({
        attributes: { label },
        relationships: { shelf: { data: { type: 'Shelf', id: '9' } } },
      })),
    );
  });

  it('saves no child that has no link to its parent: it would belong to nobody', () => {
    // A box has no member named after the type Box. `owner` could hold one, but is not taken for
    // the way back from `parts`.
    const parts = [store.createRecord(Box, { label: 'part' })];
    store.createRecord(Box, { id: '1', parts }).saveAll().subscribe();
    server.expectOne('/api/Box/1').flush({ data: { type: 'Box', id: '1' } });
    server.expectNone('/api/Box');
  });

  it('saves the new children of a new child, also after they were refused', () => {
    const shelf = store.createRecord(Shelf, { label: 'S' });
    const box = store.createRecord(Box, { label: 'new' });
    box.stickers = [store.createRecord(Sticker, { text: 'fragile' })];
    shelf.box = [box];
    shelf.saveAll().subscribe({ error: () => undefined });
    server.expectOne('/api/store/shelf').flush({ data: { type: 'Shelf', id: '9' } });
    server.expectOne('/api/Box').flush({ data: { type: 'Box', id: '10' } });
    // Shelf, box and sticker go out one after the other, since each link needs the id from the
    // answer before.
    server.expectOne('/api/Sticker').flush({}, { status: 400, statusText: 'Error' });

    shelf.saveAll().subscribe();
    server.expectOne('/api/store/shelf/9').flush({ data: { type: 'Shelf', id: '9' } });
    // The box is stored by now, but its sticker is not. The second round must therefore go through
    // the box again to reach it.
    server.expectOne('/api/Box/10').flush({ data: { type: 'Box', id: '10' } });
    expect(expectSave('/api/Sticker')).toMatchObject({
      attributes: { text: 'fragile' },
      relationships: { box: { data: { type: 'Box', id: '10' } } },
    });
  });

  it('makes links of ids and plain values', () => {
    // Numbers, texts and plain objects all stand for records here. The number 7 becomes the id '7'
    // in the request.
    const box = store.createRecord(Box, {
      shelf: 7,
      owner: { id: '8', label: 'O' },
      parts: ['2', { id: '3' }],
    });
    expect([box.shelf, box.owner?.label]).toEqual([expect.any(Shelf), 'O']);
    box.save().subscribe();
    const identify = (type: string, id: string) => ({ type, id });
    // These records are known by little more than an id, but the app set the links itself, so they
    // are sent, unlike identifiers that came with an answer.
    expect(expectSave('/api/Box').relationships).toEqual({
      shelf: { data: identify('Shelf', '7') },
      owner: { data: identify('Box', '8') },
      parts: { data: [identify('Box', '2'), identify('Box', '3')] },
    });
  });

  it('keeps new members in a list that the answer to a save contains', () => {
    const links = (...ids: string[]) => ({ parts: { data: ids.map((id) => ({ type: 'Box', id })) } });
    const box = read({ relationships: links('2') }, [{ type: 'Box', id: '2' }]);
    const [old, added] = [box.parts![0], store.createRecord(Box, { label: 'new' })];
    box.parts!.push(added);
    box.save({ include: 'parts' }).subscribe();
    const request = server.expectOne('/api/Box/1?include=parts');
    // The new record is stored too late to be in the answer to the first save.
    added.save().subscribe();
    server.expectOne('/api/Box').flush({ data: { type: 'Box', id: '3' } });
    const data = { type: 'Box', id: '1', relationships: links('2') };
    request.flush({ data, included: [{ type: 'Box', id: '2' }] });
    // The answer names box 2 alone. `added` must survive it, because the app put it into the list
    // after the last reading.
    expect(box.parts).toEqual([old, added]);
    box.save().subscribe();
    // The list differs from the server's answer, so it is sent whole, and box 3 can be named now
    // that it has an id.
    expect(expectSave('/api/Box/1').relationships).toEqual(links('2', '3'));
  });

  it('changes related records in place when a save brings them, but not what the app has changed', () => {
    const relationships = { shelf: { data: { type: 'Shelf', id: '7' } } };
    const shelfLinks = { box: { data: [{ type: 'Box', id: '2' }] } };
    const included = (shelf: string, colour: string): Resource[] => [
      { type: 'Shelf', id: '7', attributes: { label: shelf }, relationships: shelfLinks },
      { type: 'Box', id: '2', attributes: { label: 'A', colour }, relationships: { owner: { data: null } } },
    ];
    const box = read({ relationships }, included('Wall', 'red'));
    const shelf = box.shelf!;
    const neighbour = shelf.box![0]!;
    neighbour.label = 'B';
    neighbour.owner = box;
    box.save({ include: 'shelf.box' }).subscribe();
    server
      .expectOne('/api/Box/1?include=shelf.box')
      .flush({ data: { type: 'Box', id: '1', relationships }, included: included('Floor', 'blue') });
    // `shelf` was taken from the box before the save, so the label 'Floor' on it shows that the
    // record was updated in place.
    expect([box.shelf, shelf.label, shelf.box]).toEqual([shelf, 'Floor', [neighbour]]);
    // The answer says 'A', 'blue' and no owner. The colour is taken over as the app left it alone,
    // while the label and the owner that the app set stay.
    expect([neighbour.label, neighbour.colour, neighbour.owner]).toEqual(['B', 'blue', box]);
  });

  it('lets the answer to an earlier save confirm only what no later one has sent', () => {
    const box = read({ attributes: { label: 'A', data: { a: 1 } } });
    // Starts a save and hands over its request unanswered, so that answers can arrive in another
    // order than the saves.
    const save = () => {
      box.save().subscribe();
      return server.expectOne('/api/Box/1');
    };
    const answer = (attributes = {}) => ({ data: { type: 'Box', id: '1', attributes } });
    box.label = 'B';
    const first = save();
    // The value is that of the last answer again, but the server will hold 'B' after the first save.
    box.label = 'A';
    box.data = { a: 2 };
    const second = save();
    expect(second.request.body.data.attributes).toEqual({ label: 'A', data: { a: 2 } });
    second.flush(answer({ label: 'A', data: { a: 2 } }));
    // This late answer still has 'B' and a: 1. The second save has sent both members since, so
    // neither may be set back.
    first.flush(answer({ label: 'B', data: { a: 1 } }));
    expect([box.label, box.data, box.hasDirtyAttributes]).toEqual(['A', { a: 2 }, false]);

    box.label = 'C';
    const third = save();
    // The label returns to 'A' here, but the third save is already on its way with 'C'. No later
    // save sends the label, so that answer still sets it to 'C'. `data` goes out again with a: 3,
    // which therefore outlives the a: 2 of the third answer.
    box.discardChanges();
    box.data = { a: 3 };
    save().flush(answer());
    third.flush(answer({ label: 'C', data: { a: 2 } }));
    expect([box.label, box.data, box.hasDirtyAttributes]).toEqual(['C', { a: 3 }, false]);
  });

  it('refuses an invalid date before anything is sent, and takes an answer in spite of one', () => {
    const invalid = new Date(NaN);
    const shelf = store.createRecord(Shelf, { label: 'S' });
    const box = store.createRecord(Box, { label: 'A', packed: invalid });
    shelf.box = [box];
    const failed = vi.fn();
    shelf.saveAll().subscribe({ error: failed });
    // The save fails on the child's date before the shelf is sent, although the shelf itself is in
    // order. Had the shelf gone out, `verify` would find its request.
    expect(failed).toHaveBeenCalledOnce();
    expect(box.hasDirtyAttributes).toBe(true);

    box.packed = new Date(2026, 11, 24);
    box.save().subscribe();
    // The date turns invalid while the save is under way. The answer must still bring the id and
    // leave the date as the app set it.
    box.packed = invalid;
    server.expectOne('/api/Box').flush({ data: { type: 'Box', id: '5' } });
    expect([box.id, box.packed]).toEqual(['5', invalid]);
  });

  it('gives no id to a resource that has none', () => {
    let boxes: Box[] = [];
    store.findAll(Box).subscribe((result) => (boxes = result.getModels()));
    server.expectOne('/api/Box').flush({ data: [{ type: 'Box', id: null, attributes: { label: 'A' } }] });
    expect(boxes[0]!.id).toBeUndefined();
    boxes[0]!.save().subscribe();
    // If null were taken over as an id, the box would pass for a stored one and be sent as a
    // change to it. Without an id it is created by a POST.
    expect(server.expectOne('/api/Box').request.method).toBe('POST');
  });

  // The wait grows with what is sent: 3,000,000 characters add 300 seconds to the 45, one for each
  // 10,000. The rest of the body is too small to show after rounding.
  it.each([
    { what: 'a word', label: 'A', seconds: 45 },
    { what: 'a photo of 3 MB', label: 'A'.repeat(3_000_000), seconds: 345 },
  ])('waits $seconds seconds for the answer to a save with $what', ({ label, seconds }) => {
    store.createRecord(Box, { label }).save().subscribe();
    const { timeout } = server.expectOne('/api/Box').request;
    expect(Math.round(timeout! / 1000)).toBe(seconds);
  });

  it('takes fields over from another copy without losing what only this one has read', () => {
    const links = {
      shelf: { data: { type: 'Shelf', id: '7' } },
      parts: { data: [{ type: 'Box', id: '2' }] },
    };
    const box = read({ attributes: { label: 'A' }, relationships: links }, [
      { type: 'Shelf', id: '7', attributes: { label: 'Wall' } },
      { type: 'Box', id: '2' },
    ]);
    box.takeOver(read({ attributes: { label: 'B' }, relationships: links }), ['label', 'shelf', 'parts']);
    // The other copy knows shelf 7 by its identifier alone. Both links mean the same shelf, so the
    // record with the label 'Wall' must stay.
    expect([box.label, box.shelf!.label, box.parts!.length]).toEqual(['B', 'Wall', 1]);
    // Values taken over count as known to the server, so they are not sent with the next save.
    expect(box.hasDirtyAttributes).toBe(false);
    box.takeOver(read({ relationships: { shelf: { data: null } } }), ['shelf']);
    // A link that the other copy knows to be empty does remove the shelf. The member then reads
    // undefined, not null.
    expect(box.shelf).toBeUndefined();
  });

  it('reads every page, four at a time, giving a longer list with each answer', () => {
    const query = { filter: { a: 1 } };
    const lists: string[][] = [];
    store.findAllPages(Box, query).subscribe((boxes) => lists.push(boxes.map(({ id }) => id)));
    const url = '/api/Box?filter[a]=1&page[size]=50';
    // This answer serves to tell that there are 5 pages. Its 'x' turns up in no list, and page 1
    // is asked for again by number.
    server.expectOne(url).flush(pageOf(1, 5, 'x'));
    const answer = (page: number) =>
      server.expectOne(`${url}&page[number]=${page}`).flush(pageOf(page, 5, String(page)));
    // Pages 1 to 4 are under way, so page 5 has to wait. The answer to page 2, the first given
    // below, makes room for it.
    server.expectNone(`${url}&page[number]=5`);
    [2, 5, 1, 3, 4].forEach(answer);
    // The lists grow in the order of the answers, 2, 5, 1, 3, 4, not in that of the pages.
    expect(lists.map((list) => list.join(''))).toEqual(['2', '25', '251', '2513', '25134']);
    // Page size and number are added to each request, but the caller's own object must not change.
    expect(query).toEqual({ filter: { a: 1 } });
  });

  it.each([
    { fate: 'lost', fail: (request: TestRequest) => request.error(new ProgressEvent('error')) },
    { fate: 'empty', fail: (request: TestRequest) => request.flush(null) },
  ])('asks for a page of a growing list again when its answer was $fate', ({ fail }) => {
    // The second request comes after a pause. The clock must be replaced before the first request,
    // so that the test can skip that pause.
    vi.useFakeTimers();
    const boxes = vi.fn();
    store.findAllPages(Box, {}).subscribe(boxes);
    server.expectOne('/api/Box?page[size]=50').flush(pageOf(1, 1, 'x'));
    const url = '/api/Box?page[size]=50&page[number]=1';
    fail(server.expectOne(url));
    vi.advanceTimersByTime(1000);
    server.expectOne(url).flush(pageOf(1, 1, 'x'));
    // The failed attempt gives no list of its own; the subscriber hears of the page once.
    expect(boxes).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });

  it('reads pages side by side and joins them in their order, anew for the next subscriber', () => {
    const results: string[] = [];
    // Writes a result as its ids and how far the reading has come, such as '1,2,3 (3 of 4)'.
    const note = (result: QueryResult<Box>) => {
      const { page, pages } = result.getMeta().meta!.pagination!;
      results.push(`${result.getModels().map(({ id }) => id)} (${page} of ${pages})`);
    };
    const answer = (page: number) =>
      server.expectOne(`/api/Box?page[size]=25&page[number]=${page}`).flush(pageOf(page, 4, String(page)));
    store.findPageByPage(Box, {}).subscribe(note);
    [1, 3, 2, 4].forEach(answer);
    // Page 3 is answered before page 2 and held back. Page 2 then releases both, so there are
    // three results for four answers.
    expect(results).toEqual(['1 (1 of 4)', '1,2,3 (3 of 4)', '1,2,3,4 (4 of 4)']);

    const all = store.findAllPages2(Box, {});
    // The same observable is subscribed to twice, and each time all four pages are requested
    // again. `results` is emptied so that nothing of the first reading counts for the second.
    for (let reading = 0; reading < 2; reading++) {
      results.length = 0;
      all.subscribe(note);
      [1, 4, 3, 2].forEach(answer);
      expect(results).toEqual(['1,2,3,4 (4 of 4)']);
    }
  });

  // Each answer gives the page, the total of pages and the ids. In the first case page 3 arrives
  // with '5' while there are 3 pages; then page 2 reports 4, so page 3 is read again, now with '5'
  // and '6', before page 4. In the second case page 2 reports 2 pages, and the '5' already read
  // from page 3 is kept.
  it.each([
    {
      change: 'reads on when a list gets more',
      answers: [
        [1, 3, '1', '2'],
        [3, 3, '5'],
        [2, 4, '3', '4'],
        [3, 4, '5', '6'],
        [4, 4, '7'],
      ],
      read: '1234567',
    },
    {
      change: 'ends when a list gets shorter',
      answers: [
        [1, 3, '1', '2'],
        [3, 3, '5'],
        [2, 2, '3', '4'],
      ],
      read: '12345',
    },
  ] as const)('$change meanwhile', ({ answers, read }) => {
    const ids: string[] = [];
    store.findAllPages2(Box, {}).subscribe((result) => ids.push(...result.getModels().map(({ id }) => id)));
    // `expectOne` fails if the store does not ask for the page whose turn it is, and `verify`
    // fails if it asks for more.
    for (const [page, pages, ...found] of answers)
      server.expectOne(`/api/Box?page[size]=25&page[number]=${page}`).flush(pageOf(page, pages, ...found));
    expect(ids.join('')).toBe(read);
  });

  it('puts ids into the path as one segment, lists into the query as one text, and tells why it failed', () => {
    let failure!: ErrorResponse;
    store
      .findRecord(Box, 'a/../b?c', { include: '', fields: ['id', 'label'] })
      .subscribe({ error: (e) => (failure = e) });
    // Encoded slashes and the encoded question mark keep the id within one segment of the path.
    // The empty `include` stays in the query, and the two fields are joined by an encoded comma.
    server
      .expectOne('/api/Box/a%2F..%2Fb%3Fc?include=&fields=id%2Clabel')
      .flush({ errors: [{ detail: 'Sumiu', status: '404' }] }, { status: 404, statusText: 'Not found' });
    // `status` is the number of the HTTP answer, while `is` takes the code as the text that the
    // server's error list uses.
    expect([failure.status, failure.details, failure.is('404')]).toEqual([404, ['Sumiu'], true]);
  });

  // Encoding would not help against '..': it has no character to encode, and browsers resolve
  // `/api/Box/..` to `/api/`. An empty id would lead to the list. No request is expected, so
  // `verify` shows that none was sent.
  it.each([null, '', '..'])('asks for no record by the id %j, which would lead to another address', (id) => {
    const failed = vi.fn();
    store.findRecord(Box, id).subscribe({ error: failed });
    expect(failed).toHaveBeenCalledOnce();
  });
});
