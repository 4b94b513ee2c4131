import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Validators } from '@angular/forms';
import { AbstractModel, Attribute, BelongsTo, HasMany } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';

class Label extends AbstractModel {
  static override readonly type = 'Label';
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'text', validators: [Validators.required] }) @Attribute() text!: string;
}
/** A record whose form does not hold its id. */
class Part extends AbstractModel {
  static override readonly type = 'Part';
  @ExtraOptions({ type: 'text' }) @Attribute() name!: string;
}
class Box extends AbstractModel {
  static override readonly type: string = 'Box';
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'text', validators: [Validators.required] }) @Attribute() title!: string;
  @ExtraOptions({ type: 'text', nullable: true }) @Attribute() colour?: string | null;
  @ExtraOptions({ type: 'text', inputType: 'password' }) @Attribute() secret?: string;
  @ExtraOptions({ type: 'codeEditor', options: { language: 'json' } }) @Attribute() settings?: unknown;
  @ExtraOptions({ type: 'formGroup', formType: 'group', copyOptions: { name: 'label', field: 'text' } })
  @Attribute()
  extras?: Record<string, unknown>;
  @ExtraOptions({ type: 'ngSelect', formType: 'group', model: Label }) @BelongsTo() label?: Label | null;
  @ExtraOptions({ type: 'ngSelect', model: 'Label' }) @BelongsTo() spare?: Label | null;
  @ExtraOptions({ type: 'relationship_checkbox', formType: 'array', model: Label })
  @HasMany()
  marks?: Label[];
  @ExtraOptions({ type: 'formArray', formType: 'array', model: Part }) @HasMany() parts?: Part[];
}
class Chest extends Box {
  static override readonly type = 'Chest';
  @ExtraOptions({ type: 'text' }) @Attribute() lock?: string;
  @ExtraOptions({ type: 'textArea' }) @Attribute() override title!: string;
}

describe('AbstractForm', () => {
  let store: BrevaneDataStore;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [BrevaneDataStore, provideHttpClient()] });
    store = TestBed.inject(BrevaneDataStore);
    vi.spyOn(BrevaneDataStore.config, 'models', 'get').mockReturnValue({ Label });
  });

  const label = (id: string) => store.createRecord(Label, { id, text: `label ${id}` });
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
  const formOf = (record: AbstractModel) => {
    const form = record.getForm();
    form.generateForm();
    form.populateForm(record);
    return form;
  };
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
    for (let writing = 0; writing < 2; writing++) {
      form.updateModel(box);
      expect(contentOf(box)).toEqual(before);
    }
  });

  it('leaves alone what was neither there nor entered', () => {
    const box = store.createRecord(Box, { title: 'A box' });
    const form = formOf(box);
    box.id = '5'; // saved meanwhile
    form.updateModel(box);
    const untouched = {
      secret: undefined,
      extras: undefined,
      label: undefined,
      spare: undefined,
      marks: undefined,
    };
    expect(box).toMatchObject({ id: '5', title: 'A box', ...untouched });
  });

  it('unlinks a record whose choice was emptied', () => {
    const box = fullBox();
    const form = formOf(box);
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
    const box = fullBox();
    const form = formOf(box);
    form.get(field)!.setValue(entered);
    form.updateModel(box);
    expect(box[field as keyof Box]).toEqual(written);
  });

  it('lists the fields of a base class first and keeps the place of one declared again', () => {
    const inherited = ['title', 'colour', 'secret', 'settings', 'extras', 'label', 'spare', 'marks', 'parts'];
    const form = store.createRecord(Chest).getForm();
    expect(form.formFields.map(({ name }) => name)).toEqual(['id', ...inherited, 'lock']);
    expect(form.getFormFieldByName('title')!.type).toBe('textArea');
    expect(store.createRecord(Box).getForm().getFormFieldByName('title')!.type).toBe('text');
  });

  it('asks for its own required fields, not for those of a record to choose', () => {
    const form = store.createRecord(Box).getForm();
    form.generateForm();
    expect(form.valid).toBe(false);
    form.get('title')!.setValue('A box');
    expect(form.valid).toBe(true);
  });

  it('follows the checkboxes of a relationship', () => {
    const form = formOf(fullBox());
    const [held, other] = [label('9'), label('12')];
    const tick = (record: Label, checked: boolean) =>
      form.checkboxRelationListener({ target: { checked } } as unknown as Event, 'marks', record);
    expect(form.getAttributeHasManyDifference('marks', [held, other])).toEqual([other]);
    tick(held, false);
    tick(other, true);
    expect([held, other].map((record) => form.doesEntityHasRelationship('marks', record))).toEqual([
      false,
      true,
    ]);
  });
});
