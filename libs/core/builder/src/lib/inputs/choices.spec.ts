/*
 * Mounts the inputs that offer choices, with HTTP requests answered by hand, and checks what they
 * show and what they write to the form. `show` binds an input to a field and a form, `formOf`
 * makes a form filled from a record, and `answer` replies to a waiting request, often with a list
 * made by `spices`. Order matters: a request must have been made before it can be answered, and
 * the view follows only after the next `settle`.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { AbstractModel, Attribute, BelongsTo, HasMany, type AbstractForm } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';
import type { BuilderFormFieldConfig } from '../field-config';
import '../builder-jsonlogic';
import type { BuilderInput } from './builder-input';
import { BuilderFormCheckboxComponent } from './checkbox/checkbox.component';
import { BuilderFormNgSelectComponent } from './ng-select/ng-select.component';
import { BuilderFormRelationshipCheckboxOptionsComponent } from './relationship-checkbox/relationship-checkbox.component';
import { BuilderFormSelectComponent } from './select/select.component';

class Spice extends AbstractModel {
  static override readonly type = 'Spice';
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'text' }) @Attribute() name!: string;
  /**
   * `ChoiceInput` labels a record with its `toString`, so this is the text that the options show.
   */
  override toString = () => this.name;
}
/**
 * The fields state their model both as a class and as the text "Spice", so both ways are covered.
 */
class Dish extends AbstractModel {
  static override readonly type = 'Dish';
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'select', formType: 'group', model: Spice }) @BelongsTo() main?: Spice | null;
  @ExtraOptions({ type: 'ngSelect', model: 'Spice' }) @HasMany() others?: Spice[];
  @ExtraOptions({ type: 'relationship_checkbox', formType: 'array', model: Spice, options: { hot: true } })
  @HasMany()
  hot?: Spice[];
}

/**
 * The ids are the positions 0, 1 and 2, which brings in a falsy id. The markup in the first name
 * shows that checkbox labels are rendered as HTML.
 */
const DAYS = ['<i>Segunda</i>', 'Terça', 'Quarta'].map((name, id) => ({ id, name }));

describe('inputs with choices', () => {
  let server: HttpTestingController;
  let store: BrevaneDataStore;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    server = TestBed.inject(HttpTestingController);
    store = TestBed.inject(BrevaneDataStore);
    vi.spyOn(BrevaneDataStore.config, 'models', 'get').mockReturnValue({ Spice, Dish });
  });

  async function show(input: Type<BuilderInput>, config: BuilderFormFieldConfig, group: FormGroup) {
    const fixture = TestBed.createComponent(input);
    fixture.componentRef.setInput('config', config);
    fixture.componentRef.setInput('group', group);
    // The timer lets waiting promises finish before change detection runs; without it the view
    // would be checked before an answer had reached it.
    const settle = async () => {
      await new Promise((done) => setTimeout(done));
      fixture.detectChanges();
    };
    await settle();
    const page: HTMLElement = fixture.nativeElement;
    const boxes = () => [...page.querySelectorAll<HTMLInputElement>('[type=checkbox]')];
    return { page, boxes, settle, ticks: () => boxes().map(({ checked }) => checked) };
  }

  // `populateForm` needs the controls that `generateForm` makes, so the order of these calls
  // matters.
  const formOf = (dish: Dish): AbstractForm => {
    const form = dish.getForm();
    form.generateForm();
    form.populateForm(dish);
    return form;
  };
  const spice = (id: string, name: string) => store.createRecord(Spice, { id, name });
  // Ids count from 1 in the order of the names: `spices('Sal', 'Salsa')` gives Sal the id "1" and
  // Salsa "2", on a single page.
  const spices = (...names: string[]) => ({
    data: names.map((name, at) => ({ type: 'Spice', id: String(at + 1), attributes: { name } })),
    meta: { pagination: { count: names.length, page: 1, pages: 1 } },
  });
  // `expectOne` fails unless exactly one open request matches, and takes that request off the open
  // ones. Two calls with the same text therefore answer two requests, one made after the other.
  const answer = (url: string, body: object) =>
    server.expectOne((asked) => asked.url.includes(url)).flush(body);

  it('ticks what the form holds, and keeps ids without a box as they are', async () => {
    // The three ids are a number, a number written as text, and one that no choice has. `isChosen`
    // compares as text, so "2" ticks the box of 2.
    const group = new FormGroup({ days: new FormControl<unknown>([0, '2', 9]) });
    const { page, boxes, settle, ticks } = await show(
      BuilderFormCheckboxComponent,
      { type: 'checkbox', name: 'days', options: DAYS },
      group,
    );
    expect(ticks()).toEqual([true, false, true]);
    expect(page.querySelector('label i')?.textContent).toBe('Segunda');
    boxes()[1]!.click();
    // Ticked boxes come first, in the order of the choices: 0 as held, 1 from the choice, "2"
    // still as text. Then follows 9, which has no box and would be lost if only boxes were
    // written.
    expect(group.value.days).toEqual([0, 1, '2', 9]);

    // A value set from outside has to reach the boxes too, not only one that was there at the
    // start.
    group.setValue({ days: [1] });
    await settle();
    expect(ticks()).toEqual([false, true, false]);
  });

  it('writes the id or false for a single box', async () => {
    const group = new FormGroup({ days: new FormControl<unknown>(null) });
    const config = { type: 'checkbox', name: 'days', options: DAYS.slice(0, 1) } as const;
    const { boxes } = await show(BuilderFormCheckboxComponent, config, group);
    boxes()[0]!.click();
    // With one choice and no list held, the id itself is written. As that id is 0, this also
    // proves that a falsy id is not mistaken for an empty box.
    expect(group.value.days).toBe(0);
    boxes()[0]!.click();
    expect(group.value.days).toBe(false);
  });

  it('shows the stored choice once the choices have come, after a failure too', async () => {
    const form = formOf(store.createRecord(Dish, { id: '1', main: spice('2', 'Salsa') }));
    const { page, settle } = await show(BuilderFormSelectComponent, form.getFormFieldByName('main')!, form);
    // The first read fails, so the list has an error to show and a button that reads again.
    server.expectOne((asked) => asked.url.includes('Spice')).flush(null, { status: 500, statusText: 'Down' });
    await settle();
    page.querySelector<HTMLElement>('[role=alert] button')!.click();
    await settle();
    // Reading a list by pages takes two requests even if there is one page: the first tells how
    // many pages there are, the second asks for page 1.
    answer('Spice', spices('Sal', 'Salsa'));
    answer('Spice', spices('Sal', 'Salsa'));
    await settle();
    const select = page.querySelector('select')!;
    // The form held Salsa before any option existed. A select element cannot select an option that
    // is absent, so the choice must be applied once the options are there.
    expect(select.selectedOptions[0]!.text).toBe('Salsa');
    select.value = '1';
    select.dispatchEvent(new Event('change'));
    // `main` is a group in the form, so the chosen id stands in its `id`, not in `main` itself.
    expect(form.value.main.id).toBe('1');
  });

  it('shows and writes every record of a list, and what a second filling brings', async () => {
    const dish = store.createRecord(Dish, { others: [spice('1', 'Sal')] });
    const form = formOf(dish);
    const { page, settle } = await show(
      BuilderFormNgSelectComponent,
      form.getFormFieldByName('others')!,
      form,
    );
    answer('Spice', spices('Sal', 'Salsa'));
    answer('Spice', spices('Sal', 'Salsa'));
    const labels = async () => {
      await settle();
      await settle();
      return [...page.querySelectorAll('.ng-value-label')].map((label) => label.textContent);
    };
    expect(await labels()).toEqual(['Sal']);
    // Showing the list must not rewrite the value: the form still holds the dish's records.
    expect(form.value.others).toEqual(dish.others);

    // The records are given in the reverse order of the list, and the labels must follow the
    // form's order.
    form.populateForm(store.createRecord(Dish, { others: [spice('2', 'Salsa'), spice('1', 'Sal')] }));
    expect(await labels()).toEqual(['Salsa', 'Sal']);
    page.querySelector<HTMLElement>('.ng-value-icon')!.click();
    // The icon belongs to the first label, Salsa, so Sal remains. A change by the user writes ids,
    // where filling the form had put records.
    expect(form.value.others).toEqual(['1']);
  });

  it('leaves the arrow keys where they are while the list still grows', async () => {
    const config = { type: 'ngSelect', name: 'spice', model: Spice } as const;
    const group = new FormGroup({ spice: new FormControl<unknown>('1') });
    const { page, settle } = await show(BuilderFormNgSelectComponent, config, group);
    // Overrides the single page of `spices` with a count of two, so that the list stays unfinished
    // until page 2 is answered.
    const paged = (page: number, ...names: string[]) => ({
      ...spices(...names),
      meta: { pagination: { page, pages: 2 } },
    });
    // This reply has no records and only tells that there are two pages; the options come from the
    // requests by page number.
    answer('Spice', paged(1));
    answer('number]=1', paged(1, 'Sal', 'Salsa', 'Cravo'));
    await settle();
    const press = async (key: string) => {
      page.querySelector('input')!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      await settle();
    };
    await press('ArrowDown');
    await press('ArrowDown');
    // The last page arrives while the user is already moving through the options, and makes the
    // three options four.
    answer('number]=2', { ...paged(2), data: [{ type: 'Spice', id: '9', attributes: { name: 'Louro' } }] });
    await settle();
    expect(document.querySelectorAll('.ng-option')).toHaveLength(4);
    await press('Enter');
    // The arrow keys had gone from Sal to Salsa, id "2". Had the new page moved the mark back to
    // the chosen Sal, Enter would have left "1".
    expect(group.value.spice).toBe('2');
  });

  it('calls a typed word missing only once the whole list has come', async () => {
    const config = { type: 'ngSelect', name: 'spice', model: Spice } as const;
    const group = new FormGroup({ spice: new FormControl<unknown>(null) });
    const { page, settle } = await show(BuilderFormNgSelectComponent, config, group);
    // One reply serves all three requests, since neither page has the typed word. What counts is
    // whether page 2 is still awaited.
    const half = { ...spices('Sal'), meta: { pagination: { page: 1, pages: 2 } } };
    answer('Spice', half);
    answer('number]=1', half);
    await settle();
    const input = page.querySelector('input')!;
    input.value = 'Louro';
    input.dispatchEvent(new Event('input'));
    await settle();
    const list = () => document.querySelector('ng-dropdown-panel')!.textContent;
    // Louro could still be on page 2, so the list must not yet say that it does not exist.
    expect(list()).not.toContain('No items found');
    answer('number]=2', half);
    await settle();
    expect(list()).toContain('No items found');
  });

  it('takes own words where the field allows them', async () => {
    // Without a model or options there are no choices at all: the held word and the new one exist
    // only in the form.
    const config = { type: 'ngSelect', name: 'words', addTags: true, multiple: true } as const;
    const group = new FormGroup({ words: new FormControl<unknown>(['doce']) });
    const { page, settle } = await show(BuilderFormNgSelectComponent, config, group);
    const box = page.querySelector('input')!;
    box.value = 'azedo';
    box.dispatchEvent(new Event('input', { bubbles: true }));
    await settle();
    expect(document.querySelector('.ng-option')?.textContent).toBe('create new tag: azedo');
    box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    await settle();
    // The new word joins the held one instead of replacing it, though no choice stands for either.
    expect(group.value.words).toEqual(['doce', 'azedo']);
  });

  it('closes an open list, not the window around the form, by Escape or by a click beside it', async () => {
    const config = { type: 'ngSelect', name: 'day', options: DAYS } as const;
    const group = new FormGroup({ day: new FormControl<unknown>(0) });
    const { page, settle } = await show(BuilderFormNgSelectComponent, config, group);
    // Plays the window around the form: an element with the class of the CDK's backdrop hears
    // clicks, and the document hears each key press that is let through.
    const backdrop = document.body.appendChild(document.createElement('div'));
    backdrop.className = 'cdk-overlay-backdrop';
    const closeWindow = vi.fn();
    backdrop.addEventListener('click', closeWindow);
    document.addEventListener('keydown', closeWindow);
    document.body.append(page);
    const box = page.querySelector('input')!;

    // Each way of leaving is tried twice. The first time the list is open and must be all that
    // closes; the second time it is closed and the event must get through to the window.
    for (const leave of [
      () => backdrop.click(),
      () =>
        box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true })),
    ]) {
      // The list opens on `mousedown`, so a plain `click()` would not do here.
      page
        .querySelector('.ng-select-container')!
        .dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
      await settle();
      expect(document.querySelectorAll('.ng-option')).toHaveLength(3);
      leave();
      await settle();
      expect(document.querySelectorAll('.ng-option')).toHaveLength(0);
      expect(closeWindow).not.toHaveBeenCalled();
      leave();
      expect(closeWindow).toHaveBeenCalledOnce();
      // The spy serves both rounds, and its count must be back at 0 before the second expects no
      // call.
      closeWindow.mockClear();
    }
    // The document outlives this test, so its listener has to be taken off by hand.
    document.removeEventListener('keydown', closeWindow);
    backdrop.remove();
  });

  it('takes no tick before the record’s own list is known', async () => {
    let dish!: Dish;
    store.findRecord(Dish, '1').subscribe((record) => (dish = record));
    // The reply names no relationships, which leaves the dish's `hot` list unknown rather than
    // empty. It is flushed at once, so `dish` is set before the next line reads it.
    answer('Dish/1', { data: { type: 'Dish', id: '1' } });
    const form = formOf(dish);
    const config = form.getFormFieldByName('hot')!;
    const { boxes, settle, ticks } = await show(
      BuilderFormRelationshipCheckboxOptionsComponent,
      config,
      form,
    );
    // The filter in this address comes from the `options` of the field, `{ hot: true }`.
    answer('filter[hot]=true', spices('Pimenta', 'Gengibre'));
    await settle();
    // The choices have come, but not which of them the dish has. Unticked boxes would now pass for
    // an empty list.
    expect(boxes()).toEqual([]);

    const hot = {
      data: [
        { type: 'Spice', id: '2' },
        { type: 'Spice', id: '7' },
      ],
    };
    const included = hot.data.map((one) => ({ ...one, attributes: { name: 'Gengibre' } }));
    // A second request for the dish brings its list: Gengibre, id "2", and a record "7" that is
    // not among the choices.
    answer('Dish/1', { data: { type: 'Dish', id: '1', relationships: { hot } }, included });
    await settle();
    expect(ticks()).toEqual([false, true]);
    boxes()[0]!.click();
    form.updateModel(dish);
    // Ticking Pimenta adds "1", and "7" stays although it has no box. The ids are sorted because
    // their order is not part of the check.
    expect(dish.hot!.map(({ id }) => id).sort()).toEqual(['1', '2', '7']);
  });
});
