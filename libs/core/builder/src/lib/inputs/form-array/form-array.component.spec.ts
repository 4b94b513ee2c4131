/*
 * Tests the record table against a fake HTTP backend, with three small model classes that cover
 * its two ways of working. `Jar` rows are found by a query and edited in a window; `Label` rows
 * come with the shelf and are typed in the table itself. Each test opens a shelf, answers the
 * requests in the order they are sent, and acts through buttons and inputs. `settle` has to follow
 * each answer or action whose effect is read from the page.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AbstractModel, Attribute, BelongsTo, date, HasMany } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { BrevaneDataStore } from '@qov/core/services';
import { BuilderFormModule } from '../../builder-form.module';
import '../../builder-jsonlogic';
import { BuilderFormArrayComponent } from './form-array.component';

class Jar extends AbstractModel {
  static override readonly type = 'Jar';
  static override readonly smartTableOptions = {
    actions: { add: false },
    columns: {
      name: { title: 'Name', type: 'html' },
      filled: { title: 'Filled', type: 'text' },
      is_open: { title: 'Open', type: 'text' },
    },
  };
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'text' }) @Attribute() name!: string;
  @Attribute(date) filled?: Date;
  @Attribute() is_open?: boolean;
  /**
   * Has no column, so it appears only in the row's window, where it supplies the drop-down list
   * for the Escape test.
   */
  @ExtraOptions({ type: 'ngSelect', options: [{ id: 'cork', name: 'Cork' }] }) @Attribute() lid?: string;
}
class Label extends AbstractModel {
  static override readonly type = 'Label';
  static override readonly smartTableOptions = {
    actions: { position: 'left' as const },
    columns: { id: { title: 'ID', type: 'text' }, name: { title: 'Name', type: 'text' } },
  };
  @Attribute() override id!: string;
  @ExtraOptions({ type: 'text', required: true }) @Attribute() name!: string;
  @BelongsTo() shelf?: AbstractModel;
}
class Shelf extends AbstractModel {
  static override readonly type = 'Shelf';
  @Attribute() override id!: string;
  /**
   * The table replaces `#id#` with the shelf's id, so shelf 7 asks for `filter[shelf]=7`.
   */
  @ExtraOptions({ type: 'formArray', formType: 'array', model: Jar, options: { shelf: '#id#' } })
  @HasMany()
  jars?: Jar[];
  /**
   * Without `options` there is no query: the labels are read as the shelf's own list.
   */
  @ExtraOptions({ type: 'formArray', formType: 'array', model: Label, smart_table_mode: 'inline' })
  @HasMany()
  labels?: Label[];
}

const JAR = { name: '<b onclick="x">Honey</b>', filled: '2026-03-02T14:30:00', is_open: false };

/**
 * Real time passes in five short rounds, since one answer can set off promises, a render and then
 * further work.
 */
const settle = async () => {
  for (let turn = 0; turn < 5; turn++) {
    await new Promise((done) => setTimeout(done, 10));
    TestBed.tick();
  }
};

describe('BuilderFormArrayComponent', () => {
  let server: HttpTestingController;
  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [BuilderFormModule],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    server = TestBed.inject(HttpTestingController);
    vi.spyOn(BrevaneDataStore.config, 'models', 'get').mockReturnValue({ Jar, Label, Shelf });
  });

  async function open(id?: string, list = 'jars') {
    // Creating the record sends nothing. Without an id it is a new shelf, which has no rows to ask
    // for.
    const shelf = TestBed.inject(BrevaneDataStore).createRecord(Shelf, id ? { id } : {});
    const form = shelf.getForm();
    form.generateForm();
    form.populateForm(shelf);
    const fixture = TestBed.createComponent(BuilderFormArrayComponent);
    fixture.componentRef.setInput('config', form.getFormFieldByName(list));
    fixture.componentRef.setInput('group', form);
    fixture.autoDetectChanges();
    await settle();
    const page: HTMLElement = fixture.nativeElement;
    const button = (name: string) => page.querySelector<HTMLElement>(`[aria-label="${name}"]`)!;
    return { form, page, button };
  }
  /** Answers two requests: the first one only finds out how many pages there are, the second reads the one page. */
  const answer = async () => {
    for (let request = 0; request < 2; request++) {
      server
        .expectOne(({ urlWithParams }) => decodeURIComponent(urlWithParams).includes('filter[shelf]=7'))
        .flush({
          data: [{ type: 'Jar', id: '1', attributes: JAR }],
          meta: { pagination: { count: 1, page: 1, pages: 1 } },
        });
      // The second request is sent only after the first answer has been handled.
      await settle();
    }
  };

  it('asks for the rows of its own record, adds none against its class, and deletes one with the next save', async () => {
    // A new shelf must not query. Any request it sent would stay unanswered and fail
    // `server.verify()` below.
    await open();
    const { form, page, button } = await open('7');
    await answer();
    // The markup of an `html` column is kept, but its `onclick` is dropped.
    expect(page.querySelector('tbody td span')!.innerHTML).toBe('<b>Honey</b>');
    const cells = [...page.querySelectorAll('tbody td')].map((cell) => cell.textContent.trim());
    // The date and the boolean are formatted for the user; the empty last cell holds the buttons.
    expect(cells).toEqual(['Honey', '02/03/2026, 14:30', 'Não', '']);
    expect(button('New')).toBeNull();
    button('Delete').click();
    await settle();
    expect(page.querySelector('tbody')!.textContent).not.toContain('Honey');
    // Deleting takes the row out of the table but sends nothing until the form is saved.
    server.verify();
    form.save().subscribe();
    server.expectOne({ method: 'PATCH' }).flush({ data: { type: 'Shelf', id: '7' } });
    // The row's DELETE follows once the shelf's own PATCH is answered.
    expect(server.expectOne({ method: 'DELETE' }).request.url).toContain('/Jar/1');
  });

  it('in the mode "inline" saves a stored row once it is left without a fault, and a new one with the record', async () => {
    const { form, page, button } = await open('7', 'labels');
    server.expectOne({ method: 'GET' }).flush({
      data: { type: 'Shelf', id: '7', relationships: { labels: { data: [{ type: 'Label', id: '1' }] } } },
      included: [{ type: 'Label', id: '1', attributes: { name: 'Jam' } }],
    });
    await settle();
    const type = async (text: string, relatedTarget?: HTMLElement) => {
      const input = page.querySelector('tbody input')!;
      Object.assign(input, { value: text }).dispatchEvent(new Event('input'));
      // `focusout` bubbles from the input to the row, and `relatedTarget` tells where the focus
      // goes.
      input.dispatchEvent(new FocusEvent('focusout', { bubbles: true, relatedTarget }));
      await settle();
    };
    const cells = [...page.querySelectorAll('tbody td')];
    // The id cell has no input, so only the name can be typed in the line.
    expect(cells.map((cell) => cell.querySelector('button, input')?.localName)).toEqual([
      'button',
      undefined,
      'input',
    ]);
    await type('');
    expect(page.querySelector('tbody [role=alert]')!.textContent).toContain('obrigatório');
    // The focus goes to a button of the same row, so the row is not left and nothing is saved. The
    // empty name before it was not sent either, being invalid.
    await type('Hon', button('Edit'));
    server.verify();
    await type('Honey');
    // Typed while the save of "Honey" is still unanswered, so this save has to wait.
    await type('Mel');
    for (const name of ['Honey', 'Mel']) {
      // `expectOne` fails on two matches, which proves that the second PATCH is sent only after
      // the first is answered.
      const change = server.expectOne({ method: 'PATCH' });
      expect([change.request.url, change.request.body.data.attributes]).toEqual([
        expect.stringContaining('/Label/1'),
        { name },
      ]);
      change.flush({ data: { type: 'Label', id: '1' } });
    }

    button('New').click();
    await settle();
    // An added row is sorted to the top, so the first input in the table body belongs to it.
    await type('Tea');
    // A row without an id sends nothing when it is left; its POST follows the shelf's PATCH.
    server.verify();
    form.save().subscribe();
    server.expectOne({ method: 'PATCH' }).flush({ data: { type: 'Shelf', id: '7' } });
    expect(server.expectOne({ method: 'POST' }).request.body.data.attributes).toEqual({ name: 'Tea' });
  });

  it('keeps the window of a refused row and says why; Escape closes it after an open list, a tap beside it does not', async () => {
    const { page, button } = await open('7');
    await answer();
    button('Edit').click();
    await settle();
    const dialog = () => document.querySelector<HTMLElement>('[role=dialog]');
    const name = dialog()!.querySelector('input')!;
    name.value = 'Jam';
    name.dispatchEvent(new Event('input'));
    await settle();
    [...dialog()!.querySelectorAll('button')].find((one) => one.textContent.includes('Save'))!.click();
    server
      .expectOne({ method: 'PATCH' })
      .flush({ errors: [{ detail: 'No jam' }] }, { status: 400, statusText: 'Bad Request' });
    await settle();
    expect(dialog()!.querySelector('[role=alert]')!.textContent).toContain('Details: No jam');
    // This is the input found before the save, so the window was kept along with what was typed.
    expect(name.value).toBe('Jam');
    document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
    await settle();
    expect(dialog()).not.toBeNull();

    // Keys are sent to the input of the drop-down list and bubble, so the window can react to them
    // as well.
    const press = async (key: string, keyCode: number) => {
      // The list is drawn once its code has come.
      const select = await vi.waitUntil(() => dialog()!.querySelector('ng-select input'), 4000);
      select.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, bubbles: true, cancelable: true }));
      await settle();
    };
    await press('ArrowDown', 40);
    expect(document.querySelector('ng-dropdown-panel')).not.toBeNull();
    // The first Escape closes just the open list; the window needs a second one.
    await press('Escape', 27);
    expect(document.querySelector('ng-dropdown-panel')).toBeNull();
    expect(dialog()).not.toBeNull();
    await press('Escape', 27);
    expect(dialog()).toBeNull();
    // The refused "Jam" must not have reached the table, which still shows the stored name.
    expect(page.querySelector('tbody')!.textContent).toContain('Honey');
  });
});
