/*
 * Drives the date box as a browser would, by setting its value and sending an `input` event, and
 * checks what reaches the control. The cases cover a `Date`, text with a time, a plain day and no
 * value.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { BuilderFormDatepickerComponent } from './datepicker.component';

async function open(value: unknown) {
  const control = new FormControl(value);
  const fixture = TestBed.createComponent(BuilderFormDatepickerComponent, {
    bindings: [
      inputBinding('config', signal({ type: 'datepicker', name: 'end' })),
      inputBinding('group', signal(new FormGroup({ end: control }))),
    ],
  });
  await fixture.whenStable();
  const box: HTMLInputElement = fixture.nativeElement.querySelector('input');
  const pick = (day: string) => {
    box.value = day;
    box.dispatchEvent(new Event('input'));
  };
  return { control, box, pick };
}

it.each([
  { held: new Date(2026, 11, 31, 23, 59), picked: new Date(2027, 4, 6, 23, 59) },
  { held: '2026-12-31T23:59:00', picked: new Date(2027, 4, 6, 23, 59) },
  { held: '2026-12-31', picked: '2027-05-06' },
  { held: null, picked: new Date(2027, 4, 6) },
])('changes the day of $held, not its time', async ({ held, picked }) => {
  const { control, box, pick } = await open(held);
  expect([box.value, control.value]).toEqual([held ? '2026-12-31' : '', held]);
  // Browsers report an empty value while another day is being typed.
  pick('');
  // The control is emptied, but the directive still remembers the held value, since input from the
  // box does not come back through `writeValue`. The next pick takes its time from there.
  expect(control.value).toBe(null);
  pick('2027-05-06');
  // 23:59 survives the new day, a plain day stays text, and without a held value the time is
  // midnight.
  expect(control.value).toEqual(picked);
  if (!held) return;
  pick('2026-12-31');
  // Returning to the held day gives back the same object or text, not an equal copy.
  expect(control.value).toBe(held);
});

it('marks an empty box, in which Safari would show the date of today', async () => {
  const { control, box, pick } = await open(null);
  const isBlank = () => box.classList.contains('blank');
  expect(isBlank()).toBe(true);
  pick('2027-05-06');
  expect(isBlank()).toBe(false);
  control.setValue(null);
  expect(isBlank()).toBe(true);
});

it('takes no half typed date for an emptied one', async () => {
  const { control, box, pick } = await open('2026-12-31');
  // Defined on the element itself, this hides the built-in `validity`.
  Object.defineProperty(box, 'validity', { value: { badInput: true }, configurable: true });
  pick('');
  expect(control.errors).toEqual({ invalidDate: true });
});
