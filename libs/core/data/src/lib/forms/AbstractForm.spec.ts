/*
 * Checks how a form that is built from a model class fills itself from a record, writes its
 * controls back and saves over HTTP. The small model classes declare fields of different kinds,
 * and helpers turn them into records and filled forms. In the tests of saving, the test itself
 * plays the server: it takes each request from the testing backend, looks at the body and then
 * answers, refuses or loses it. Answers arrive synchronously, so the order of statements in a test
 * is the order of events between form and server. That order matters: a record is saved before its
 * new rows, and removed rows are deleted last.
 */
import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormControl, Validators, type FormArray, type FormGroup } from '@angular/forms';
import { AbstractModel, Attribute, BelongsTo, HasMany, type AbstractForm } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';

class Label extends AbstractModel {
  static override readonly type = 'Label';
  @Attribute() override id!: string;
  /**
   * Required, so that a test can show that a box without a chosen label is still valid.
   */
  @ExtraOptions({ type: 'text', validators: [Validators.required] }) @Attribute() text!: string;
}
/** A record whose form does not hold its id. */
class Part extends AbstractModel {
  static override readonly type = 'Part';
  @ExtraOptions({ type: 'text' }) @Attribute() name!: string;
  /**
   * The start value reaches the server with a row that sets none: a part created with just the
   * name `key` is posted as `{ name: 'key', loose: true }`.
   */
  @ExtraOptions({ type: 'switch', value: true }) @Attribute() loose?: boolean;
  /**
   * `Box` is declared further down, so the decorator cannot name it directly. Where a plain id is
   * put into the link, `linkedRecords` derives the class from the relationship: `box` becomes
   * `Box`, which the store looks up in its registry.
   */
  @BelongsTo() box?: AbstractModel | null;
}
class Box extends AbstractModel {
  /**
   * The annotation widens the type to `string`. With the literal type 'Box', TypeScript would
   * reject the 'Chest' of the derived class.
   */
  static override readonly type: string = 'Box';
  @Attribute() override id!: string;
  @BelongsTo() shelf?: AbstractModel | null;
  @ExtraOptions({ type: 'text', validators: [Validators.required] }) @Attribute() title!: string;
  /**
   * `nullable` decides what an emptied text becomes: null here, but an empty string for `title`.
   */
  @ExtraOptions({ type: 'text', nullable: true }) @Attribute() colour?: string | null;
  @ExtraOptions({ type: 'text', inputType: 'password' }) @Attribute() secret?: string;
  /**
   * The control holds JSON text while the record holds the parsed structure, so writing back has
   * to parse.
   */
  @ExtraOptions({ type: 'codeEditor', options: { language: 'json' } }) @Attribute() settings?: unknown;
  @ExtraOptions({ type: 'formGroup', formType: 'group', copyOptions: { name: 'label', field: 'text' } })
  @Attribute()
  extras?: Record<string, unknown>;
  /**
   * A nested group with controls of its own, which is why a test can set `label.id`. `spare` and
   * `uses` below are single controls that hold an id and a list of ids.
   */
  @ExtraOptions({ type: 'ngSelect', formType: 'group', model: Label }) @BelongsTo() label?: Label | null;
  /**
   * Names its class by registry key, which `modelOfField` resolves through the store. It depends
   * on the registry that `beforeEach` puts in place.
   */
  @ExtraOptions({ type: 'ngSelect', model: 'Label' }) @BelongsTo() spare?: Label | null;
  @ExtraOptions({ type: 'ngSelect', model: 'Label' }) @HasMany() uses?: Label[];
  @ExtraOptions({ type: 'relationship_checkbox', formType: 'array', model: Label })
  @HasMany()
  marks?: Label[];
  @ExtraOptions({ type: 'formArray', formType: 'array', model: Part }) @HasMany() parts?: Part[];
}
/**
 * Holds boxes that hold parts in turn, for saves that go two levels deep: shelf, then box, then
 * part.
 */
class Shelf extends AbstractModel {
  static override readonly type = 'Shelf';
  @ExtraOptions({ type: 'formArray', formType: 'array', model: Box }) @HasMany() boxes?: Box[];
}
class Chest extends Box {
  static override readonly type = 'Chest';
  @ExtraOptions({ type: 'text' }) @Attribute() lock?: string;
  /**
   * Declares an inherited field again with another type, to show that the field keeps its place
   * and that the base class keeps its own type.
   */
  @ExtraOptions({ type: 'textArea' }) @Attribute() override title!: string;
}

describe('AbstractForm', () => {
  let store: BrevaneDataStore;
  let server: HttpTestingController;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    store = TestBed.inject(BrevaneDataStore);
    server = TestBed.inject(HttpTestingController);
    // The store finds classes by type name in this registry, both for the key 'Label' in the field
    // options and for types in server answers. Without it those names would lead to no class.
    vi.spyOn(BrevaneDataStore.config, 'models', 'get').mockReturnValue({ Box, Label, Part });
  });

  const label = (id: string) => store.createRecord(Label, { id, text: `label ${id}` });
  // Leaves `secret`, `uses` and `shelf` unset, so that writing back is also tried on fields
  // without a value.
  const fullBox = () =>
    store.createRecord(Box, {
      id: '1',
      title: 'A box',
      colour: 'red',
      settings: { a: 1 },
      extras: { size: 3 },
      label: label('7'),
      spare: label('8'),
      marks: [label('9'), label('10')],
      parts: [store.createRecord(Part, { id: '11', name: 'lid' })],
    });
  // The controls have to be generated before they can be filled, so the order of the two calls
  // matters.
  const formOf = (record: AbstractModel) => {
    const form = record.getForm();
    form.generateForm();
    form.populateForm(record);
    return form;
  };
  // Reduces linked records to their id and text or name. The comparison is then about content and
  // does not depend on the inner state of the record objects.
  const contentOf = (box: Box) => ({
    ...Object.fromEntries([...box.getAttributeMetada().keys()].map((name) => [name, box[name as keyof Box]])),
    label: [box.label?.id, box.label?.text],
    spare: [box.spare?.id, box.spare?.text],
    marks: box.marks?.map(({ id, text }) => [id, text]),
    parts: box.parts?.map(({ id, name }) => [id, name]),
  });

  it('writes back, as often as it is asked, the record that it was filled from', () => {
    const box = fullBox();
    const before = contentOf(box);
    const form = formOf(box);
    // The second round writes into a record that the form has already written to, so a write that
    // adds or converts something twice would show.
    for (let writing = 0; writing < 2; writing++) {
      form.updateModel(box);
      expect(contentOf(box)).toEqual(before);
    }
  });

  it('keeps the values of an attribute for which the form has no control', () => {
    const box = fullBox();
    box.extras = { size: 3, erp_code: 'X9' };
    const form = formOf(box);
    // Only `size` gets a control. The group's value therefore has to be merged into the old
    // object; replacing the object would lose `erp_code`.
    (form.get('extras') as FormGroup).addControl('size', new FormControl(4));
    form.updateModel(box);
    expect(box.extras).toEqual({ size: 4, erp_code: 'X9' });
  });

  it('leaves alone what was neither there nor entered', () => {
    const box = store.createRecord(Box, { title: 'A box' });
    const form = formOf(box);
    box.id = '5'; // saved meanwhile
    // The form was filled while the record had no id, so its `id` control is empty. Writing that
    // back must not erase the '5'.
    form.updateModel(box);
    const untouched = {
      secret: undefined,
      extras: undefined,
      label: undefined,
      spare: undefined,
      marks: undefined,
    };
    // The match tells undefined from null, so a field that was written as null without any entry
    // would fail here.
    expect(box).toMatchObject({ id: '5', title: 'A box', ...untouched });
  });

  it('unlinks a record whose choice was emptied', () => {
    const box = fullBox();
    const form = formOf(box);
    // A group is emptied by `reset`, a single control by null. Both links must end as null, which
    // says that the record was unlinked, whereas undefined says that nothing was entered.
    form.get('label')!.reset();
    form.get('spare')!.setValue(null);
    form.updateModel(box);
    expect([box.label, box.spare]).toEqual([null, null]);
  });

  it.each([
    { field: 'colour', entered: '', written: null, when: 'an emptied value may be null' },
    { field: 'title', entered: '', written: '', when: 'it may not' },
    { field: 'settings', entered: '{"b": [2]}', written: { b: [2] }, when: 'the text is a structure' },
    { field: 'settings', entered: ' ', written: null, when: 'the structure was emptied' },
    { field: 'settings', entered: '{"b": ', written: { a: 1 }, when: 'the structure is unfinished' },
  ])('writes $written for "$entered" when $when', ({ field, entered, written }) => {
    // The full box starts with `settings` of `{ a: 1 }`. That is why the unfinished text in the
    // last row of the table is expected to leave exactly this value.
    const box = fullBox();
    const form = formOf(box);
    form.get(field)!.setValue(entered);
    form.updateModel(box);
    expect(box[field as keyof Box]).toEqual(written);
  });

  it('lists the fields of a base class first and keeps the place of one declared again', () => {
    const inherited = [
      'title',
      'colour',
      'secret',
      'settings',
      'extras',
      'label',
      'spare',
      'uses',
      'marks',
      'parts',
    ];
    const form = store.createRecord(Chest).getForm();
    // `title` stays where Box declares it although Chest declares it again, and only the new
    // `lock` goes to the end.
    expect(form.formFields.map(({ name }) => name)).toEqual(['id', ...inherited, 'lock']);
    expect(form.getFormFieldByName('title')!.type).toBe('textArea');
    // Looked up after the form of Chest was built: the derived class must work on its own copy of
    // the declarations, or Box would now get a `textArea` too.
    expect(store.createRecord(Box).getForm().getFormFieldByName('title')!.type).toBe('text');
  });

  it('asks for its own required fields, not for those of a record to choose', () => {
    const form = store.createRecord(Box).getForm();
    form.generateForm();
    // Two required fields are in reach, the box's `title` and the `text` of a label. Only the
    // first may count, as no label was chosen; filling in `title` alone makes the form valid.
    expect(form.valid).toBe(false);
    form.get('title')!.setValue('A box');
    expect(form.valid).toBe(true);
  });

  it('follows the checkboxes of a relationship', () => {
    const form = formOf(fullBox());
    const [held, other] = [label('9'), label('12')];
    const tick = (record: Label, checked: boolean) =>
      form.checkboxRelationListener({ target: { checked } } as unknown as Event, 'marks', record);
    // Gives the records of the list that are not linked yet: '9' is among the marks of the full
    // box, so only '12' is left.
    expect(form.getAttributeHasManyDifference('marks', [held, other])).toEqual([other]);
    tick(held, false);
    tick(other, true);
    expect([held, other].map((record) => form.doesEntityHasRelationship('marks', record))).toEqual([
      false,
      true,
    ]);
  });

  describe('saving', () => {
    // Fails a test that leaves a request unclaimed, so an unexpected extra request is noticed. A
    // request taken by `expectOne` or `match` counts as claimed even if it gets no answer.
    afterEach(() => server.verify());

    /** A box that the server has sent without its lists. */
    const readBox = (id: string, attributes: object, relationships?: object) => {
      // Assigned by the time of the return, because `flush` delivers the answer synchronously to
      // the subscriber.
      let box!: Box;
      store.findRecord(Box, id).subscribe((found) => (box = found));
      server.expectOne(`/api/Box/${id}`).flush({ data: { type: 'Box', id, attributes, relationships } });
      return box;
    };
    // Gives undefined if the body leaves the list out and an empty array if it sends an empty one.
    // The difference matters, since a list that is sent replaces the server's.
    const idsIn = (
      body: { data: { relationships?: Record<string, { data: { id: string }[] }> } },
      list: string,
    ) => body.data.relationships?.[list]?.data.map(({ id }) => id);
    // A clear refusal: the server has stored nothing. `lose` below stands for the other case, in
    // which that remains unknown.
    const refuse = { status: 400, statusText: 'Bad Request' };
    /** Starts a save; gives its first request, which changes the box. */
    const save = (form: AbstractForm) => {
      const ended = vi.fn();
      form.save().subscribe({ next: () => ended('saved'), error: () => ended('refused') });
      // Exactly one PATCH must be waiting, so the record needs an id and no other change may be
      // under way.
      return { ended, request: server.expectOne(({ method }) => method === 'PATCH') };
    };

    it('sends each new row until it is taken, and deletes a removed one once the rest is saved', () => {
      // Without an id the part counts as new and is posted; with one it counts as stored.
      const part = (name: string, id?: string) => store.createRecord(Part, { ...(id && { id }), name });
      const form = formOf(
        store.createRecord(Box, { id: '1', title: 'A', parts: [part('lid', '11'), part('base', '12')] }),
      );
      const answer = { data: { type: 'Box', id: '1' } };
      form.formArrayRemoveAt('parts', 0);
      form.pushToFormArrayAttribute('parts', part('lock'));
      form.pushToFormArrayAttribute('parts', part('key'));

      const first = save(form);
      // The new rows have no id yet and are left out. The removed '11' is still in the list,
      // because it is deleted only after everything else is saved.
      expect(idsIn(first.request.request.body, 'parts')).toEqual(['12', '11']);
      first.request.flush(answer);
      const [lock, key] = server.match('/api/Part');
      lock!.flush({ data: { type: 'Part', id: '13' } });
      // One refused row makes the whole save end as refused, so the DELETE of '11' has to wait for
      // the next save.
      key!.flush({}, refuse);
      expect(first.ended).toHaveBeenCalledWith('refused');

      const second = save(form);
      second.request.flush(answer);
      // `lock` got its id '13' in the first save, so only `key` may be posted again.
      const again = server.expectOne('/api/Part');
      expect(again.request.body.data.attributes).toEqual({ name: 'key', loose: true });
      again.flush({ data: { type: 'Part', id: '14' } });
      const gone = server.expectOne('/api/Part/11');
      expect(gone.request.method).toBe('DELETE');
      // A record that is already gone is as good as deleted, so a 404 must not make the save fail.
      gone.flush({}, { status: 404, statusText: 'Not Found' });
      expect(second.ended).toHaveBeenCalledWith('saved');

      const third = save(form);
      expect(idsIn(third.request.request.body, 'parts')).toEqual(['12', '13', '14']);
      third.request.flush(answer);
      expect(third.ended).toHaveBeenCalledWith('saved');
    });

    it('tells a removed row from records of other lists that have the same id', () => {
      const parts = ['9', '11'].map((id) => store.createRecord(Part, { id }));
      const marks = [label('9'), label('10')];
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', marks, parts }));
      // The ids '9' and '11' occur among both parts and labels. If removed rows were told apart by
      // id alone, the marks '9' and '11' would drop out of the list as well.
      for (const part of parts) form.removeRecord('parts', part);
      form.pushToFormArrayAttribute('marks', label('11'));

      const { request } = save(form);
      expect(idsIn(request.request.body, 'marks')).toEqual(['9', '10', '11']);
      request.flush({ data: { type: 'Box', id: '1' } });
      for (const id of ['9', '11']) server.expectOne(`/api/Part/${id}`).flush(null);
    });

    // A network error without a status: the server may have stored the record or not, so the next
    // save has to look for it before posting again.
    const lose = (request: TestRequest) => request.error(new ProgressEvent('error'));
    // `created` is taken at the call, after the save was sent, so the part looks like one that
    // this save has made.
    const made = (id: string, name: string, box: string) => ({
      ...{ type: 'Part', id, attributes: { name, loose: true, created: new Date().toISOString() } },
      relationships: { box: { data: { type: 'Box', id: box } } },
    });
    /** Answers the search for a lost part. */
    const find = (...data: object[]) =>
      server.expectOne(({ url }) => url.startsWith('/api/Part?')).flush({ data });
    // Takes the waiting part requests off the backend without answering them, and pairs each with
    // the name that it carries.
    const sentParts = () =>
      server
        .match(({ url }) => url.startsWith('/api/Part'))
        .map(({ request: { method, url, body } }) => [
          `${method} ${url}`,
          body.data.attributes.name as string,
        ]);

    it('creates no row twice of which the answer was lost, also of two that are alike', () => {
      // The empty list makes `parts` a known list, which a later save may send with the ids that
      // were found.
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', parts: [] }));
      for (const name of ['lid', 'lid', 'key', 'lock'])
        form.pushToFormArrayAttribute('parts', store.createRecord(Part))!.patchValue({ name });
      const answer = { data: { type: 'Box', id: '1' } };
      save(form).request.flush(answer);
      const [answered, ...lost] = server.match('/api/Part');
      answered!.flush({ data: made('21', 'lid', '1') });
      lost.forEach(lose);
      // Changes two rows between the lost save and the next one. The search must go by the values
      // that were sent, `lid` and `key`, not by what the controls hold now.
      form.get('parts.1.name')!.setValue('Lid');
      form.get('parts.2.name')!.setValue('');

      form.save().subscribe();
      // Each of the three searches gets the same records. '21' already belongs to the first row,
      // so the second `lid` takes '22', `key` takes '23', and `lock` finds nothing and is posted
      // again.
      lost.forEach(() => find(made('23', 'key', '1'), made('21', 'lid', '1'), made('22', 'lid', '1')));
      const change = server.expectOne('/api/Box/1');
      expect(idsIn(change.request.body, 'parts')).toEqual(['21', '22', '23']);
      change.flush(answer);
      expect(sentParts()).toEqual([
        ['PATCH /api/Part/22', 'Lid'],
        ['PATCH /api/Part/23', ''],
        ['POST /api/Part', 'lock'],
      ]);
    });

    it('sends the values of a row again that were written with its list and then refused', () => {
      const part = store.createRecord(Part, { id: '2', name: 'lid' });
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', parts: [part] }));
      const row = form.get('parts.0') as AbstractForm;
      row.patchValue({ name: 'key' });
      // Saving the box sends no request for the part's new name; otherwise the `expectOne` for the
      // part below would find two.
      save(form).request.flush({ data: { type: 'Box', id: '1' } });
      row.save().subscribe({ error: () => undefined });
      server.expectOne('/api/Part/2').flush({}, refuse);
      row.save().subscribe();
      expect(sentParts()).toEqual([['PATCH /api/Part/2', 'key']]);
    });

    it('deletes the stored record of a removed row of which the answer was lost', () => {
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', parts: [] }));
      for (const name of ['lid', 'key'])
        form.pushToFormArrayAttribute('parts', store.createRecord(Part))!.patchValue({ name });
      const answer = { data: { type: 'Box', id: '1' } };
      save(form).request.flush(answer);
      server.match('/api/Part').forEach(lose);
      // Removes from the end, since taking out row 0 first would move the other row to its place.
      for (const place of [1, 0]) form.formArrayRemoveAt('parts', place);

      const ended = vi.fn();
      form.save().subscribe(ended);
      // The save of the box would unlink the part, which could not be recognised then.
      find();
      // The searches run one after the other. The first found nothing for `key`, so nothing has to
      // be deleted for it; this one finds `lid` as '26'.
      find(made('26', 'lid', '1'));
      server.expectOne('/api/Box/1').flush(answer);
      server.expectOne({ method: 'DELETE', url: '/api/Part/26' }).flush(null);
      expect(ended).toHaveBeenCalled();
      expect(sentParts()).toEqual([]);
    });

    it('sends what was typed last over a new record of which the answer was lost', () => {
      const form = formOf(store.createRecord(Box));
      form.patchValue({ title: 'Red', colour: 'red' });
      form.save().subscribe({ error: () => undefined });
      lose(server.expectOne('/api/Box'));
      form.patchValue({ title: 'Dark red', colour: '' });

      form.save().subscribe({ error: () => undefined });
      const attributes = { title: 'Red', colour: 'red', created: new Date().toISOString() };
      // The server holds the values of the lost save, 'Red' and 'red'. They identify the record as
      // '8', and the change that follows carries only what was typed since, with the emptied
      // colour as null.
      server
        .expectOne(({ url }) => url.startsWith('/api/Box?'))
        .flush({ data: [{ type: 'Box', id: '8', attributes }] });
      const change = server.expectOne('/api/Box/8');
      expect(change.request.body.data.attributes).toEqual({ title: 'Dark red', colour: null });
      change.flush({}, refuse);
      // `save` expects a PATCH, so this also shows that the record stays known as '8' after the
      // refusal and is neither searched for nor posted again.
      for (let time = 0; time < 2; time++) save(form).request.flush({ data: { type: 'Box', id: '8' } });
    });

    it('creates nothing within a new row twice of which the answer was lost', () => {
      const form = formOf(store.createRecord(Shelf, { id: '1', boxes: [] }));
      const parts = ['lock', 'key'].map((name) => store.createRecord(Part, { name }));
      form.pushToFormArrayAttribute('boxes', store.createRecord(Box, { title: 'Red', parts }));
      const shelf = { data: { type: 'Shelf', id: '1' } };
      const box = { data: { type: 'Box', id: '5' } };
      save(form).request.flush(shelf);
      server.expectOne('/api/Box').flush(box);
      const [lock, key] = server.match('/api/Part');
      lock!.flush({}, refuse);
      lose(key!);

      form.save().subscribe();
      server.expectOne('/api/Shelf/1').flush(shelf);
      // Only `key` is searched for. `lock` was clearly refused, so it can be posted again without
      // a search.
      find(made('24', 'key', '5'));
      server.expectOne('/api/Box/5').flush(box);
      expect(sentParts()).toEqual([
        ['POST /api/Part', 'lock'],
        ['PATCH /api/Part/24', 'key'],
      ]);
    });

    it('deletes a removed row also if the server keeps refusing a row within it', () => {
      const form = formOf(store.createRecord(Shelf, { id: '1', boxes: [] }));
      const parts = [store.createRecord(Part, { name: 'key' })];
      form.pushToFormArrayAttribute('boxes', store.createRecord(Box, { title: 'Red', parts }));
      const shelf = { data: { type: 'Shelf', id: '1' } };
      save(form).request.flush(shelf);
      server.expectOne('/api/Box').flush({ data: { type: 'Box', id: '5' } });
      server.expectOne('/api/Part').flush({}, refuse);

      form.formArrayRemoveAt('boxes', 0);
      const { ended, request } = save(form);
      request.flush(shelf);
      // No new attempt for the refused part comes before this: it would go away with its box, and
      // another refusal would block the deletion.
      server.expectOne({ method: 'DELETE', url: '/api/Box/5' }).flush(null);
      expect(ended).toHaveBeenCalledWith('saved');
    });

    it('knows a row of a new record again when its list is read before the next save', () => {
      const form = formOf(store.createRecord(Box, { title: 'A' }));
      for (const name of ['lock', 'key'])
        form.pushToFormArrayAttribute('parts', store.createRecord(Part, { name }));
      form.save().subscribe({ error: () => undefined });
      server.expectOne('/api/Box').flush({ data: { type: 'Box', id: '1' } });
      server.match('/api/Part').forEach(lose);

      form.readList('parts').subscribe();
      server.expectOne('/api/Box/1?include=parts&fields=parts').flush({
        data: { type: 'Box', id: '1', relationships: { parts: { data: [{ type: 'Part', id: '25' }] } } },
        included: [made('25', 'key', '1')],
      });
      const rows = (form.get('parts') as FormArray<AbstractForm>).controls;
      // The server's record comes first and takes over the row for `key`, while `lock`, which the
      // server did not send, stays behind it as a new row without id.
      expect(rows.map((row) => [row.entity!.id, row.value.name])).toEqual([
        ['25', 'key'],
        [undefined, 'lock'],
      ]);
    });

    it('changes no list that it has not read, and reads it beside what was typed', () => {
      const form = formOf(readBox('1', { title: 'A' }));
      const tick = (id: string) =>
        form.checkboxRelationListener({ target: { checked: true } } as unknown as Event, 'marks', label(id));
      tick('12');
      form.get('title')!.setValue('B');
      const blind = save(form).request;
      expect(blind.request.body.data).toMatchObject({ attributes: { title: 'B' } });
      // The server may have marks that the form does not know. Sending just '12' would replace
      // them, so the list is left out.
      expect(idsIn(blind.request.body, 'marks')).toBeUndefined();
      blind.flush({ data: { type: 'Box', id: '1' } });

      form.get('title')!.setValue('C');
      expect(form.isListRead('marks')).toBe(false);
      form.readList('marks').subscribe();
      const marks = ['9', '10'].map((id) => ({ type: 'Label', id }));
      server.expectOne('/api/Box/1?include=marks&fields=marks').flush({
        data: { type: 'Box', id: '1', relationships: { marks: { data: marks } } },
        included: marks,
      });
      expect(form.isListRead('marks')).toBe(true);
      const { request } = save(form);
      expect(request.request.body.data.attributes).toEqual({ title: 'C' });
      // The marks '9' and '10' were read, and '12' was ticked before. Now that the list is known
      // it can be sent in full.
      expect(idsIn(request.request.body, 'marks')).toEqual(['9', '10', '12']);
      request.flush({ data: { type: 'Box', id: '1' } });
    });

    it('carries nothing from one record into the next', () => {
      const form = formOf(fullBox());
      const next = readBox('2', { title: 'Next' });
      const fillings = form.fillings();
      form.populateForm(next);
      // The next record has no colour, so the 'red' of the first one must give way to null. The
      // count of fillings tells that the form was filled anew.
      expect([form.fillings() > fillings, form.entity, form.get('colour')!.value]).toEqual([
        true,
        next,
        null,
      ]);
      const { request } = save(form);
      expect(request.request.body.data).toEqual({ type: 'Box', id: '2', attributes: {} });
      request.flush({ data: { type: 'Box', id: '2' } });
    });

    it('leaves the record as it was when the server refuses, and sends what was typed again', () => {
      const box = readBox('1', { title: 'A' });
      const form = formOf(box);
      form.get('title')!.setValue('B');
      save(form).request.flush({}, refuse);
      // The record keeps the last state known from the server, while the control keeps what was
      // typed, so the next save still finds the difference.
      expect([box.title, form.get('title')!.value, form.formSubmiting]).toEqual(['A', 'B', false]);
      const { request } = save(form);
      expect(request.request.body.data.attributes).toEqual({ title: 'B' });
      request.flush({ data: { type: 'Box', id: '1' } });
    });

    it.each([null, { type: 'Label', id: '7' }])('keeps links that others have changed from %o', (before) => {
      const form = formOf(readBox('1', { title: 'A' }, { label: { data: before }, spare: { data: before } }));
      const link = { data: { type: 'Label', id: '8' } };
      // After the first answer the record links to '8' while the form was filled with the older
      // link. The further rounds show that this difference is not taken for a change by the user.
      for (let time = 0; time < 3; time++) {
        const { request } = save(form);
        expect(request.request.body.data.relationships).toBeUndefined();
        request.flush({ data: { type: 'Box', id: '1', relationships: { label: link, spare: link } } });
      }
    });

    it('sends a link that was changed back after a save', () => {
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', label: label('7') }));
      // Going back to '7' equals the link at the start but not the one last saved. After the first
      // save the value to compare with is '8', as `confirm` notes it, so the second save must send
      // the link too.
      for (const id of ['8', '7']) {
        form.get('label.id')!.setValue(id);
        const { request } = save(form);
        const relationships = { label: { data: { type: 'Label', id } } };
        expect(request.request.body.data.relationships).toEqual(relationships);
        request.flush({ data: { type: 'Box', id: '1', relationships } });
      }
    });

    it('sends a changed list again after it was refused', () => {
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', uses: [label('7'), label('8')] }));
      form.get('uses')!.setValue(['7']);
      const uses = { data: [{ type: 'Label', id: '7' }] };
      for (let time = 0; time < 2; time++) {
        const { request } = save(form);
        expect(request.request.body.data.relationships).toMatchObject({ uses });
        request.flush({}, refuse);
      }
    });

    it('sends a value that was changed back, once a save was not answered', () => {
      const form = formOf(readBox('1', { title: 'A' }));
      form.patchValue({ title: 'B', spare: '7' });
      // From here the server may hold the old values or the new ones. 'A' and null equal what was
      // last read, but they have to be sent all the same.
      save(form).request.error(new ProgressEvent('error'));
      form.patchValue({ title: 'A', spare: null });
      const told = () => {
        const { request } = save(form);
        request.flush({ data: { type: 'Box', id: '1' } });
        return request.request.body.data;
      };
      expect(told()).toMatchObject({ attributes: { title: 'A' }, relationships: { spare: { data: null } } });
      // The answered save has settled which values the server holds, so there is nothing left to
      // send.
      expect(told().attributes).toEqual({});
    });

    it('sends a value that was changed back, once it was saved and a new row was not', () => {
      const form = formOf(store.createRecord(Box, { id: '1', title: 'A', parts: [] }));
      form.pushToFormArrayAttribute('parts', store.createRecord(Part, { name: 'lid' }));
      form.patchValue({ title: 'B', spare: '7' });
      save(form).request.flush({ data: { type: 'Box', id: '1' } });
      // The save as a whole fails, yet the box itself was stored with 'B' and the link to '7'.
      // Going back to 'A' and null is therefore a real change.
      server.expectOne('/api/Part').flush({}, refuse);
      form.patchValue({ title: 'A', spare: null });
      expect(save(form).request.request.body.data).toMatchObject({
        attributes: { title: 'A' },
        relationships: { spare: { data: null } },
      });
    });

    it('knows whether the server may hold a new record', () => {
      const form = formOf(store.createRecord(Box, { title: 'A' }));
      const create = () => {
        form.save().subscribe({ error: () => undefined });
        return server.expectOne(({ method }) => method === 'POST');
      };
      const first = create();
      // True while the request is under way, false after a clear refusal, and true again after a
      // lost answer. Filling the form with another record resets it.
      expect(form.mayBeStored).toBe(true);
      first.flush({}, refuse);
      expect(form.mayBeStored).toBe(false);
      create().error(new ProgressEvent('error'));
      expect(form.mayBeStored).toBe(true);
      form.populateForm(store.createRecord(Box));
      expect(form.mayBeStored).toBe(false);
    });

    it('counts a half-typed date or JSON text neither as empty nor as saved, and does not save with one', () => {
      const form = formOf(readBox('1', { title: 'A', colour: 'red', settings: { wide: true } }));
      const { colour, settings } = form.controls;
      colour!.setValue('blue');
      const { request } = save(form);
      settings!.setValue('{"wide":');
      colour!.setValue(null);
      // Imitates a date control that holds half-typed text: its value is null, and just the error
      // tells it from an emptied one.
      colour!.setErrors({ invalidDate: true });
      request.flush({ data: { type: 'Box', id: '1' } });

      // Hides the outer `refuse` within this test: here it is a spy that notes the error of a save
      // that must not reach the server.
      const refuse = vi.fn();
      form.save().subscribe({ error: refuse });
      expect(refuse).toHaveBeenCalledOnce();
      // Setting a value validates the control again, which clears the error set by hand. The
      // server has 'blue' since the first save, so 'red' counts as a change.
      form.patchValue({ colour: 'red', settings: '' });
      const next = save(form).request;
      expect(next.request.body.data.attributes).toEqual({ colour: 'red', settings: null });
      next.flush({ data: { type: 'Box', id: '1' } });
    });

    it('shows what the server made of the values, but not over what was typed meanwhile', () => {
      const form = formOf(readBox('1', { title: 'A', colour: 'red' }));
      form.patchValue({ title: 'b', colour: 'blue' });
      const { request } = save(form);
      form.patchValue({ colour: 'green' });
      request.flush({ data: { type: 'Box', id: '1', attributes: { title: 'B', colour: 'Blue' } } });
      // `title` was not touched after the save was sent and takes the server's 'B'. `colour` was
      // typed over meanwhile, so 'green' stays instead of 'Blue' and goes out with the next save.
      expect(form.value).toMatchObject({ title: 'B', colour: 'green' });
      const next = save(form).request;
      expect(next.request.body.data.attributes).toEqual({ colour: 'green' });
      next.flush({ data: { type: 'Box', id: '1' } });
    });
  });
});
