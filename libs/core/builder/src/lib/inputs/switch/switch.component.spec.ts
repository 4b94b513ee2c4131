import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { BuilderFormSwitcherComponent } from './switch.component';

const sides = { switch_first_value: 'money', switch_second_value: null, switch_second_label: '' };

it.each([
  { held: null, options: {}, marked: [], taps: [true, false, true] },
  { held: 'true', options: {}, marked: [], taps: [true] },
  { held: false, options: {}, marked: ['Não'], taps: [true, false] },
  { held: true, options: { switch_vertical: true }, marked: ['Sim'], taps: [false] },
  { held: undefined, options: { switch_vertical: true }, marked: ['Sim'], taps: [true] },
  { held: 'money', options: sides, marked: ['Não'], taps: [null, 'money'] },
])('turns $held into $taps', async ({ held, options, marked, taps }) => {
  const control = new FormControl<unknown>(held);
  const fixture = TestBed.createComponent(BuilderFormSwitcherComponent, {
    bindings: [
      inputBinding('config', signal({ type: 'switch', name: 'field', ...options })),
      inputBinding('group', signal(new FormGroup({ field: control }))),
    ],
  });
  await fixture.whenStable();
  const form: HTMLElement = fixture.nativeElement;
  const box = form.querySelector('input')!;
  expect([...form.querySelectorAll('.active')].map((side) => side.textContent)).toEqual(marked);
  for (const value of taps) {
    box.click();
    await fixture.whenStable();
    expect(control.value).toBe(value);
    expect(box.checked).toBe(value === true || value === null);
  }
});
