/*
 * Checks the mask directive on an Ionic input that is bound to a form control, with texts that
 * come from both sides: set on the control by the app, or brought in by an input event from the
 * inner field. `open` gives the tests after the first one an empty field with a mask of their own.
 * The last table also follows the caret, written as `|` within the text.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { UiMaskDirective } from './mask.directive';

@Component({
  imports: [IonInput, ReactiveFormsModule, UiMaskDirective],
  template: `<p>{{ field.valid }}</p>
    <ion-input [formControl]="field" [mask]="mask()" />`,
})
class Form {
  /**
   * The eight digits are too short for this validator and the nine characters of '01001-000' are
   * not, so `valid` turns true only if the control is validated again after the formatting.
   */
  readonly field = new FormControl('01001000', Validators.minLength(9));
  readonly mask = signal('00000-000');
}

it('lays out what the field held before and what it gets later, without a further event', async () => {
  const form = TestBed.createComponent(Form);
  const { field, mask } = form.componentInstance;
  await form.whenStable();
  expect(field.value).toBe('01001-000');
  expect(form.nativeElement.textContent).toContain('true');

  const heard: unknown[] = [];
  field.valueChanges.subscribe((value) => heard.push(value));
  field.setValue('20040002');
  // One entry, already formatted: the directive replaces the value before `setValue` sends its
  // event, and does so silently. A second event would add an entry here.
  expect(heard).toEqual(['20040-002']);

  mask.set('00.000-000');
  await form.whenStable();
  expect(field.value).toBe('20.040-002');
  mask.set('');
  await form.whenStable();
  field.setValue('**** 1234');
  expect(field.value).toBe('**** 1234');
});

async function open(mask: string) {
  const form = TestBed.createComponent(Form);
  form.componentInstance.mask.set(mask);
  // Empties the field before the first rendering, so the directive starts with null and has
  // nothing to lay out.
  form.componentInstance.field.reset();
  await form.whenStable();
  return form;
}

/**
 * `||` separates two patterns: ten digits take the first, eleven the second.
 */
const PHONE = '(00) 0000-0000||(00) 00000-0000';

// '55 98765-4321' has eleven digits in all, so its 55 stays as an area code, whereas the 55 of
// '+5511987654321' is dropped as the country code.
it.each([
  { mask: PHONE, written: '+5511987654321', held: '(11) 98765-4321' },
  { mask: PHONE, written: '0055 (011) 98765-4321', held: '(11) 98765-4321' },
  { mask: PHONE, written: '55 98765-4321', held: '(55) 98765-4321' },
  { mask: PHONE, written: '(55) 98765-43210', held: '(55) 98765-4321' },
  { mask: '00/00/0000', written: '1990-08-21', held: '21/08/1990' },
  { mask: '00/00', written: '03/2029', held: '03/29' },
  { mask: '00/00', written: '03 / 2029', held: '03/29' },
])('reads $written as $held', async ({ mask, written, held }) => {
  const form = await open(mask);
  // Ionic renders the inner input on its own schedule, so it may not be there yet when `open`
  // returns.
  const input: HTMLInputElement = await vi.waitUntil(() => form.nativeElement.querySelector('input'));
  input.value = written;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  expect(form.componentInstance.field.value).toBe(held);
});

// Rows without `held` must stay untouched. '98765-4321' has nine digits, short of the ten or
// eleven of a number with area code, and '01001-0000' has one digit more than its mask, which
// formatting would cut off.
it.each([
  { mask: PHONE, stored: '11987654321', held: '(11) 98765-4321' },
  { mask: PHONE, stored: '1133334444', held: '(11) 3333-4444' },
  { mask: PHONE, stored: '+55 19 98765-4321', held: '(19) 98765-4321' },
  { mask: PHONE, stored: '98765-4321' },
  { mask: PHONE, stored: '+34 912 345 678' },
  { mask: PHONE, stored: '+351 912 345 678' },
  { mask: '00000-000', stored: '01001-0000' },
])('leaves a stored $stored the same', async ({ mask, stored, held = stored }) => {
  const { field } = (await open(mask)).componentInstance;
  field.setValue(stored);
  expect(field.value).toBe(held);
});

it('lays out a text anew when its mask changes, also in a field that was empty at first', async () => {
  const form = await open('0000 0000 0000 0000');
  const { field, mask } = form.componentInstance;
  // The first mask groups these fifteen digits by four. In the second, the closing 9 is an
  // optional digit, so fifteen are enough.
  field.setValue('378282246310005');
  mask.set('0000 000000 000009');
  await form.whenStable();
  expect(field.value).toBe('3782 822463 10005');
});

// `typed` goes in at the `|` of `at`, and `data` is what the event reports, which differs from
// `typed` only when a keyboard composes a whole word.
it.each([
  { what: 'keeps the caret behind the typed character', at: '01|00-10', typed: '9', held: '019|00-10' },
  { what: 'keeps the caret behind a character that moves', at: '01900|-1', typed: '0', held: '01900-0|1' },
  { what: 'takes no further character into a full field', at: '01|001-000', typed: '9', held: '01|001-000' },
  { what: 'takes nothing pasted into a full field', at: '01|001-000', typed: '20040002', held: '01|001-000' },
  {
    what: 'takes no time for a page pasted into a full field',
    at: '01|001-000',
    typed: '20040002 '.repeat(2000),
    held: '01|001-000',
  },
  {
    what: 'takes a character into a word that the keyboard composes as a whole',
    at: '35|701-23',
    typed: '9',
    data: '359701',
    held: '359|70-123',
  },
  {
    what: 'takes a pasted country code for no part of the number',
    mask: PHONE,
    at: '| 98765-4321',
    typed: '+55 11',
    held: '(11|) 98765-4321',
  },
  {
    what: 'takes no second area code',
    mask: PHONE,
    at: '(5|1) 98765-4321',
    typed: '5',
    held: '(5|1) 98765-4321',
  },
  {
    what: 'keeps what is left of a number with "+55"',
    mask: PHONE,
    at: '+55 1| 98765-4321',
    held: '(1|9) 8765-4321',
  },
])('$what', async ({ mask = '00000-000', at, typed = '', data = typed, held }) => {
  const form = await open(mask);
  const input: HTMLInputElement = await vi.waitUntil(() => form.nativeElement.querySelector('input'));
  // Where a browser leaves the caret after typing: '01|00-10' with '9' becomes '01900-10' with the
  // caret at 3.
  const caret = at.indexOf('|') + typed.length;
  input.value = at.replace('|', typed);
  input.setSelectionRange(caret, caret);
  // Rows without `typed` send null, as a deletion does.
  input.dispatchEvent(new InputEvent('input', { bubbles: true, data: data || null }));
  const { value, selectionStart } = input;
  expect(`${value.slice(0, selectionStart!)}|${value.slice(selectionStart!)}`).toBe(held);
});
