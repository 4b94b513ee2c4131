import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { setSilently } from '../../control-changes';
import type { BuilderFormFieldConfig } from '../../field-config';
import { BuilderFormInputComponent } from './text.component';

const MONEY = { money: true, thousand: '', decimalCaracter: '.', decimal: 2 };

async function open(value: unknown, options: Partial<BuilderFormFieldConfig> = {}) {
  const control = new FormControl(value);
  const fixture = TestBed.createComponent(BuilderFormInputComponent, {
    bindings: [
      inputBinding('config', signal({ type: 'text', name: 'field', ...options })),
      inputBinding('group', signal(new FormGroup({ field: control }))),
    ],
  });
  document.body.append(fixture.nativeElement);
  await fixture.whenStable();
  const box: HTMLInputElement = fixture.nativeElement.querySelector('input');
  /** Types at the caret, which "|" shows in the text that results. */
  const type = (result: string) => {
    box.value = result.replace('|', '');
    box.setSelectionRange(result.indexOf('|'), result.indexOf('|'));
    box.dispatchEvent(new Event('input'));
  };
  return { control, box, type };
}

const withCaret = ({ value, selectionStart }: HTMLInputElement) =>
  `${value.slice(0, selectionStart!)}|${value.slice(selectionStart!)}`;

it.each([
  { held: 12.5, mask: MONEY, shown: '12.5' },
  { held: '12.345', mask: MONEY, shown: '12.345' },
  { held: '1234567.89', mask: MONEY, shown: '1234567.89' },
  { held: '12345678901', mask: '000.000.000-00', shown: '123.456.789-01' },
  { held: '123456789012', mask: '000.000.000-00', shown: '123456789012' },
  { held: '2025-03-02T12:00:00Z', mask: '0000/00/00', shown: '2025/03/02', disabled: true },
])('shows $held as $shown and leaves it as it is', async ({ held, shown, ...options }) => {
  const { control, box } = await open(held, { ...options, inputType: 'number' });
  expect([box.type, box.value, control.value, control.dirty]).toEqual(['text', shown, held, false]);
});

it.each([
  { typed: '12,5|', mask: MONEY, text: '12.5|' },
  { typed: '12,|50', mask: MONEY, text: '12.|50' },
  { typed: '12.50,|', mask: MONEY, text: '12.50|' },
  { typed: '12.505|', mask: MONEY, text: '12.50|' },
  { typed: '|05.00', mask: MONEY, text: '|05.00' },
  { typed: 'R$ 1.234,56|', mask: MONEY, text: '1234.56|' },
  { typed: '1234,5|', mask: { ...MONEY, thousand: '.', decimalCaracter: ',' }, text: '1.234,5|' },
  { typed: '0830|', mask: { mask: '00:00:00', len: 8, type: 'num' }, text: '08:30|' },
])('lays out $typed as $text', async ({ typed, mask, text }) => {
  const { control, box, type } = await open('1', { mask });
  type(typed);
  expect(withCaret(box)).toBe(text);
  expect(control.value).toBe(text.replace('|', ''));
});

it('keeps the caret before the same text when a rule rewrites what is typed', async () => {
  const { control, box, type } = await open('cafe-torrado');
  control.valueChanges.subscribe((text) => setSilently(control, String(text).replace(/\W+/g, '-')));
  box.focus();
  type('cafe  do| torrado');
  expect(withCaret(box)).toBe('cafe-do|-torrado');
});

it('holds nothing of a box whose tick was taken back', async () => {
  const { control, box } = await open(null, { inputType: 'checkbox' });
  const held = [1, 2].map(() => {
    box.click();
    return control.value;
  });
  expect(held).toEqual(['Sim', '']);
});

it('takes half of a masked text for wrong once it was typed, and any amount for whole', async () => {
  const wrong = async (mask: BuilderFormFieldConfig['mask'], typed?: string) => {
    const { control, type } = await open('08:', { mask });
    if (typed) type(typed);
    return control.invalid;
  };
  expect(await wrong('00:00')).toBe(false);
  expect(await wrong('00:00', '083|')).toBe(true);
  expect(await wrong('00:00', '0830|')).toBe(false);
  expect(await wrong('(00) 0000-0000||(00) 00000-0000', '1132550140|')).toBe(false);
  expect(await wrong('999', '5|')).toBe(false);
  expect(await wrong(MONEY, '5|')).toBe(false);
});
