import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { BuilderFormModule } from './builder-form.module';
import type { BuilderFormFieldConfig } from './field-config';

@Component({
  imports: [BuilderFormModule],
  template: `<ng-container qovBuilderFormFields [config]="config()" [group]="group()" />`,
})
class Form {
  readonly config = signal<BuilderFormFieldConfig>({ type: 'text', name: 'name', label: 'Nome' });
  readonly group = signal(formOf('Ana'));
}

const formOf = (name: string) => new FormGroup({ name: new FormControl(name) });

it('hands another form and another description to the input that stands', async () => {
  const form = TestBed.createComponent(Form);
  await form.whenStable();
  const box: HTMLInputElement = form.nativeElement.querySelector('input');
  form.componentInstance.group.set(formOf('Rui'));
  form.componentInstance.config.update((config) => ({ ...config, disabled: true }));
  await form.whenStable();
  expect([box.isConnected, box.value, box.disabled]).toEqual([true, 'Rui', true]);
});

it.each([
  ['color', 'qov-form-color-picker'],
  ['submit', 'qov-form-button'],
  ['tel', 'qov-form-input'],
])('gives a text box of the kind "%s" the input %s', async (inputType, tag) => {
  const form = TestBed.createComponent(Form);
  form.componentInstance.config.update((config) => ({ ...config, inputType }));
  await form.whenStable();
  expect(form.nativeElement.querySelector(tag)).not.toBeNull();
});

it('makes nothing of a hidden field and names the known types for an unknown one', async () => {
  const form = TestBed.createComponent(Form);
  form.componentInstance.config.set({ type: 'hidden', name: 'name' });
  await form.whenStable();
  expect(form.nativeElement.children).toHaveLength(0);

  const wrong = TestBed.createComponent(Form);
  wrong.componentInstance.config.set({ type: 'Text' as 'text', name: 'name' });
  expect(() => wrong.detectChanges()).toThrow(
    'Trying to use an unsupported type (Text).\n        Supported types: button, buttonAdmin, text, textArea, ' +
      'select, selectImage, ngSelect, codeEditor, formBuilder, formArray, formGroup, switch, relationship_checkbox, ' +
      'checkbox, datepicker, jsonLogic, label, files, fileUploader, colorPicker',
  );
});
