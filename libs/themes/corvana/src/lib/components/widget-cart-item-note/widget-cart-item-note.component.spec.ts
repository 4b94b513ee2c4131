/*
 * Drives the note box through real DOM events and checks which notes reach the cart service, how
 * often, and what the box shows. The service, the analytics and the failure messages are mocks,
 * while the splitting and joining of notes runs for real. The cases cover notes with options, the
 * ways a box can close, and changes to the item while the customer writes.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorResponse } from '@qov/core/data';
import { AnalyticsService, type BrevaneDataStore } from '@qov/core/services';
import { CartItemModel, ShoppingCartService } from '@qov/plugins/store';
import { defer, of } from 'rxjs';
import { Failures } from '../../kit';
import { WidgetCartItemNoteComponent } from './widget-cart-item-note.component';

describe('WidgetCartItemNoteComponent', () => {
  // These mocks outlive a single test, so open() clears the two whose calls are counted from zero.
  const pixelEvent = vi.fn();
  const saved = vi.fn();
  const tell = vi.fn();

  const open = (customer_notes?: string) => {
    pixelEvent.mockClear();
    saved.mockClear();
    const writeNotes = (item: CartItemModel, notes: string) =>
      defer(() => {
        item.customer_notes = notes;
        saved(notes);
        return of(item);
      });
    TestBed.configureTestingModule({
      providers: [
        { provide: AnalyticsService, useValue: { pixelEvent } },
        { provide: Failures, useValue: { tell } },
        { provide: ShoppingCartService, useValue: { writeNotes } },
      ],
    });
    const attributes = { customer_notes, sku: 'A1', name: 'Queijo' };
    const item = new CartItemModel({} as BrevaneDataStore, { id: '7', attributes });
    const view = TestBed.createComponent(WidgetCartItemNoteComponent);
    view.componentRef.setInput('item', item);
    // Runs the effect that copies the item's notes into the box.
    view.detectChanges();
    const box: HTMLTextAreaElement = view.nativeElement.querySelector('textarea');
    // The input event is what makes the form dirty, and without that nothing is saved.
    const write = (text: string) => {
      box.value = text;
      box.dispatchEvent(new Event('input'));
    };
    return { view, item, box, write };
  };

  // Notes read as option|note|rest. For "Fatias|fino|mais" the box shows "fino", and typing "a|b"
  // sends "Fatias|a/b|mais": the typed separator becomes a slash so that it can't add a part.
  // Clearing a note sends the change, but empty over empty sends nothing.
  it.each([
    { notes: undefined, shows: '', written: 'fino', sends: ['fino'] },
    { notes: 'fino', shows: 'fino', written: 'grosso', sends: ['grosso'] },
    { notes: 'fino', shows: 'fino', written: 'fino', sends: ['fino'] },
    { notes: 'fino', shows: 'fino', written: '', sends: [''] },
    { notes: 'Fatias|fino', shows: 'fino', written: 'bem fino', sends: ['Fatias|bem fino'] },
    { notes: 'Fatias|fino', shows: 'fino', written: '', sends: ['Fatias'] },
    { notes: 'Fatias|fino|mais', shows: 'fino', written: 'a|b', sends: ['Fatias|a/b|mais'] },
    { notes: '', shows: '', written: '', sends: [] },
  ])(
    'with "$notes" the box shows "$shows", and "$written" sends $sends',
    ({ notes, shows, written, sends }) => {
      const { box, write } = open(notes);
      expect(box.value).toBe(shows);
      write(written);
      box.dispatchEvent(new Event('blur'));
      expect(saved.mock.calls.flat()).toEqual(sends);
    },
  );

  it.each([
    { leaves: true, how: 'by a tap outside the box' },
    { leaves: false, how: 'without leaving the box' },
  ])('saves and reports what was written once when it is closed $how', ({ leaves }) => {
    const { view, box, write } = open();
    write('sem casca');
    // After a blur the form is pristine again, so destroying the view must not save a second time.
    if (leaves) box.dispatchEvent(new Event('blur'));
    view.destroy();
    expect(saved).toHaveBeenCalledExactlyOnceWith('sem casca');
    const event = { content_ids: 'A1', content_name: 'Queijo', option: 'sem casca' };
    expect(pixelEvent).toHaveBeenCalledExactlyOnceWith('CustomizeProduct', event);
  });

  it('saves what was written once when the app goes to the background', () => {
    const { write } = open();
    write('sem casca');
    // The second event finds a pristine form and must send nothing.
    for (let turn = 0; turn < 2; turn++) document.dispatchEvent(new Event('visibilitychange'));
    expect(saved).toHaveBeenCalledExactlyOnceWith('sem casca');
  });

  it('shows a note that was written in another window, and saves the next one', () => {
    const { view, item, box, write } = open('fino');
    item.customer_notes = 'grosso';
    // The box is untouched, so it follows the item. The component also remembers "grosso" as the
    // known notes, without which the next save would be dropped as outdated.
    view.detectChanges();
    expect(box.value).toBe('grosso');
    write('em cubos');
    box.dispatchEvent(new Event('blur'));
    expect(saved).toHaveBeenCalledExactlyOnceWith('em cubos');
  });

  it('saves the note that is being written while the stored one changes', () => {
    const { view, item, box, write } = open('fino ');
    write('fino e sem pele');
    // The stored note loses its trailing space while the box is dirty. The text must stay, yet the
    // new stored value must count as known, or the blur would save nothing.
    item.customer_notes = 'fino';
    view.detectChanges();
    expect(box.value).toBe('fino e sem pele');
    box.dispatchEvent(new Event('blur'));
    expect(saved).toHaveBeenCalledExactlyOnceWith('fino e sem pele');
  });

  it('tells why a note is refused, and keeps it in the box until the customer has changed it', () => {
    const { view, item, box, write } = open('fino');
    const failure = new ErrorResponse(400, [{ status: '400', detail: 'Muito longa.' }]);
    // Puts the old note back before failing, as a rollback would.
    saved.mockImplementationOnce(() => {
      item.customer_notes = 'fino';
      throw failure;
    });
    write('bem fino');
    box.dispatchEvent(new Event('blur'));
    // Gives the effect a chance to overwrite the box. It doesn't, because the error handler has
    // already taken "fino" as known, so the item's notes look unchanged.
    view.detectChanges();
    expect(box.value).toBe('bem fino');
    expect(tell).toHaveBeenCalledExactlyOnceWith(failure, expect.anything());
    write('grosso');
    box.dispatchEvent(new Event('blur'));
    expect(saved).toHaveBeenLastCalledWith('grosso');
  });

  it('leaves an option alone that was picked in place of the note', () => {
    const { view, item, write } = open('fino');
    write('grosso');
    // No change detection follows, so the component still knows "fino". The mismatch with the item
    // is what stops the save on destroy.
    item.customer_notes = 'Em pedaço';
    view.destroy();
    expect(saved).not.toHaveBeenCalled();
    expect(item.customer_notes).toBe('Em pedaço');
  });
});
