/*
 * Runs the phone and birth date validators on bare form controls, without a form or component.
 */
import { FormControl } from '@angular/forms';
import { birthDate, phoneNumber } from './field-rules';

it.each([
  { phone: '(11) 98765-4321', isRight: true, what: 'a mobile number' },
  { phone: '(11) 3333-4444', isRight: true, what: 'a landline' },
  { phone: '(11) 3333-444', isRight: false, what: 'a number that is too short' },
  { phone: '(15) 11987-6543', isRight: false, what: 'a mobile number without its 9' },
])('takes $what as typed: $isRight, and as stored', ({ phone, isRight }) => {
  // A new control is pristine, so even the wrong numbers pass at first, as stored ones do.
  const field = new FormControl(phone, phoneNumber);
  expect(field.valid).toBe(true);
  field.markAsDirty();
  // Marking as dirty does not validate again; without this call `valid` would keep the pristine
  // result.
  field.updateValueAndValidity();
  expect(field.valid).toBe(isRight);
});

it('takes only days before today for a birth date', () => {
  // On this last minute of 31 December, 31/12/2026 is still refused: its following midnight,
  // 01/01/2027, is later than now.
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 23, 59) });
  const isRight = (day: string) => birthDate(new FormControl(day)) === null;
  expect(['30/12/2026', '31/12/2026', '01/01/2027', '31/02/1990'].map(isRight)).toEqual([
    ...[true, false, false, false],
  ]);
  vi.useRealTimers();
});
