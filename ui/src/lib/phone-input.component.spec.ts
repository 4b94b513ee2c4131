/*
 * Drives the phone field through its form control alone, and compares the value held and the
 * messages shown after each change.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { UiPhoneInputComponent } from './phone-input.component';

it('takes landline and mobile numbers, and says what is missing', async () => {
  const control = new FormControl('');
  const fixture = TestBed.createComponent(UiPhoneInputComponent);
  fixture.componentRef.setInput('group', new FormGroup({ phone: control }));
  fixture.componentRef.setInput('controlName', 'phone');
  await fixture.whenStable();
  const host: HTMLElement = fixture.nativeElement;
  const messages = () =>
    Array.from(host.querySelectorAll('ui-field-message'), (row) => row.textContent?.trim());
  // The message is there before the field is touched.
  expect(messages()).toEqual(['Preencher o Celular']);

  // From here on an empty field counts as invalid: the last row expects another message than the
  // one above.
  control.markAsTouched();
  // The rows share one control and run in order. '113333' is too short for a phone number, so it
  // is held unformatted.
  for (const { typed, held, shown } of [
    { typed: '113333', held: '113333', shown: ['Celular inválido'] },
    { typed: '1133334444', held: '(11) 3333-4444', shown: [] },
    { typed: '11987654321', held: '(11) 98765-4321', shown: [] },
    { typed: '', held: '', shown: ['Celular inválido'] },
  ]) {
    control.setValue(typed);
    await fixture.whenStable();
    expect(control.value).toBe(held);
    expect(messages()).toEqual(shown);
  }
});
