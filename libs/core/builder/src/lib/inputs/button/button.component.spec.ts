/*
 * Takes one submit button through the states of a form, and reads its label and whether it is
 * disabled after each change.
 */
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, Validators } from '@angular/forms';
import { AbstractForm, type DataStore } from '@qov/core/data';
import { BuilderFormButtonComponent } from './button.component';

it('can be pressed at first, then only while the form has no fault and nothing is on its way', async () => {
  const group = new AbstractForm({} as DataStore);
  // Required and empty, so the form is invalid from the start.
  const name = new FormControl('', Validators.required);
  group.addControl('name', name);
  const fixture = TestBed.createComponent(BuilderFormButtonComponent, {
    bindings: [
      inputBinding('config', signal({ type: 'button', label: 'Enviar' })),
      inputBinding('group', signal(group)),
    ],
  });
  const button: HTMLButtonElement = fixture.nativeElement.querySelector('button');
  // Waits until the view has caught up with the form, then sums up the button, as in "Enviar on".
  const look = async () => {
    await fixture.whenStable();
    return `${button.textContent.trim()} ${button.disabled ? 'off' : 'on'}`;
  };
  expect(await look()).toBe('Enviar on');
  // Being invalid counts only from the first attempt on: the same empty name gave "on" at 0
  // attempts and gives "off" at 1.
  group.formSubmitAttempts++;
  expect(await look()).toBe('Enviar off');
  name.setValue('Ana');
  expect(await look()).toBe('Enviar on');
  group.formSubmiting = true;
  expect(await look()).toBe('Carregando off');
});
