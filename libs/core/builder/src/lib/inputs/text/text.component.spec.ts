import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { COUNT_MASK, MEASURE_MASK, MONEY_MASK } from '@qov/core/decorator';
import { setSilently } from '../../control-changes';
import type { BuilderFormFieldConfig } from '../../field-config';
import { BuilderFormInputComponent } from './text.component';

/** An evening in Brazil, when the next day has already begun by the server's clock. */
const EVENING = new Date(2025, 2, 2, 22, 30);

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
  /** Types a text so that the box holds `result`. The "|" in it marks the caret. */
  const type = (result: string) => {
    box.value = result.replace('|', '');
    box.setSelectionRange(result.indexOf('|'), result.indexOf('|'));
    box.dispatchEvent(new Event('input'));
  };
  /** Types the keys one by one at the end of the text or, with `isOverAll`, in place of the whole text. */
  const press = (keys: string, isOverAll = false) => {
    box.setSelectionRange(isOverAll ? 0 : box.value.length, box.value.length);
    for (const key of keys) {
      box.dispatchEvent(new Event('beforeinput'));
      box.setRangeText(key, box.selectionStart!, box.selectionEnd!, 'end');
      box.dispatchEvent(new Event('input'));
    }
  };
  return { control, box, type, press };
}

const withCaret = ({ value, selectionStart }: HTMLInputElement) =>
  `${value.slice(0, selectionStart!)}|${value.slice(selectionStart!)}`;

it.each([
  { held: 12.5, mask: MONEY_MASK, shown: '12.5' },
  { held: '12.345', mask: MONEY_MASK, shown: '12.345' },
  { held: '1234567.89', mask: MONEY_MASK, shown: '1234567.89' },
  { held: '12345678901', mask: '000.000.000-00', shown: '123.456.789-01' },
  { held: '123456789012', mask: '000.000.000-00', shown: '123456789012' },
  { held: EVENING.toISOString(), mask: '0000/00/00', shown: '2025/03/02', disabled: true },
])('shows $held as $shown and leaves it as it is', async ({ held, shown, ...options }) => {
  const { control, box } = await open(held, { ...options, inputType: 'number' });
  expect([box.type, box.value, control.value, control.dirty]).toEqual(['text', shown, held, false]);
});

it.each([
  { typed: '12,5|', mask: MONEY_MASK, text: '12.5|' },
  { typed: '12,|50', mask: MONEY_MASK, text: '12.|50' },
  { typed: '12.50,|', mask: MONEY_MASK, text: '12.50|' },
  { typed: '|05.00', mask: MONEY_MASK, text: '|05.00' },
  { typed: 'R$ 1.234,56|', mask: MONEY_MASK, text: '1234.56|' },
  { typed: '1234,5|', mask: { ...MONEY_MASK, thousand: '.', decimalCaracter: ',' }, text: '1.234,5|' },
  { typed: '+55 11 98765-4321|', mask: '(00) 00000-0000', text: '(11) 98765-4321|' },
])('lays out $typed as $text', async ({ typed, mask, text }) => {
  const { control, box, type } = await open('1', { mask });
  type(typed);
  expect(withCaret(box)).toBe(text);
  expect(control.value).toBe(text.replace('|', ''));
});

it.each([
  { typed: '1500', price: 1500, stock: 1500, count: 1500 },
  { typed: '1.500', price: 1500, stock: 1.5, count: 1500 },
  { typed: '1.500,00', price: 1500, stock: 1500, count: 1500 },
  { typed: '1500,5', price: 1500.5, stock: 1500.5, count: null },
  { typed: 'R$ 1.500', price: 1500, stock: 1.5, count: 1500 },
  { typed: '1.234.567,89', price: 1234567.89, stock: 1234567.89, count: null },
  { typed: '1,500.00', price: 1500, stock: 1500, count: 1500 },
  { typed: '1.000.000', price: 1_000_000, stock: 1_000_000, count: 1_000_000 },
  { typed: '1.299', price: 1299, stock: 1.299, count: 1299 },
  { typed: '1.000', price: 1000, stock: 1, count: 1000 },
  { typed: '0.500', price: 0.5, stock: 0.5, count: null },
  { typed: '0,5', price: 0.5, stock: 0.5, count: null },
  { typed: '12.5', price: 12.5, stock: 12.5, count: null },
  { typed: '12,505', price: 12.5, stock: 12.505, count: null },
  { typed: '12,', price: 12, stock: 12, count: 12 },
])(
  'takes $typed for $price as a price, for $stock as a stock or weight, for $count as a count',
  async ({ typed, price, stock, count }) => {
    const boxes = [
      { mask: MONEY_MASK, amount: price },
      { inputType: 'number', amount: stock },
      { mask: MEASURE_MASK, amount: stock },
      { mask: COUNT_MASK, amount: count },
    ];
    for (const { amount, ...options } of boxes)
      for (const held of [null, '7.125']) {
        const { box, control, press } = await open(held, options);
        press(typed, true);
        expect(control.valid ? Number(control.value) : null).toBe(amount);
        box.dispatchEvent(new Event('blur'));
        expect(box.value).toBe(control.value);
      }
  },
);

it('reads a number as the kind that the rest of the form makes it', async () => {
  const mask = ({ isWeighed }: { isWeighed?: boolean }) => (isWeighed ? MEASURE_MASK : COUNT_MASK);
  const { box, control, type, press } = await open('12.000', { mask });
  const weigh = (isWeighed: boolean) => {
    (control.parent as FormGroup).setControl('isWeighed', new FormControl(isWeighed));
    TestBed.tick();
  };
  weigh(true);
  weigh(false);
  expect([box.value, control.value]).toEqual(['12.000', '12.000']);
  type('13|.000');
  expect(control.value).toBe('13');
  press('1,5', true);
  expect(control.valid).toBe(false);
  weigh(true);
  expect(control.valid).toBe(true);
  press('1.500', true);
  expect(control.value).toBe('1.5');
});

it.each([
  { typed: '8:30', time: '08:30:00' },
  { typed: '08:30', time: '08:30:00' },
  { typed: '0830', time: '08:30:00' },
  { typed: '8h30', time: '08:30:00' },
  { typed: '235959', time: '23:59:59' },
  { typed: '93000', time: null },
  { typed: '930000', time: null },
  { typed: '24:00', time: null },
  { typed: '08:60', time: null },
  { typed: '8', time: null },
])('takes $typed for the time $time', async ({ typed, time }) => {
  const { box, control, press } = await open(null, { mask: { mask: '00:00:00', len: 8, type: 'num' } });
  press(typed);
  expect(control.valid ? control.value : null).toBe(time);
  box.dispatchEvent(new Event('blur'));
  expect(box.value).toBe(control.value);
});

it.each([
  { held: '12.50', keys: '5', mask: MONEY_MASK, text: '12.50' },
  { held: '1.500', keys: ',', mask: MEASURE_MASK, text: '1.500' },
  { held: '1', keys: '.299', mask: MONEY_MASK, text: '1299' },
  { held: '1.500,00', keys: '0', mask: MONEY_MASK, text: '1500.00' },
  { held: '-23.5', keys: '5', inputType: 'number', text: '-23.55' },
])('makes $text of $held and $keys', async ({ held, keys, text, ...options }) => {
  const { box, press } = await open(held, options);
  press(keys);
  expect(box.value).toBe(text);
});

it('shows what a typed stock counts as once its box is left, and leaves a held one as it is', async () => {
  const { box, control, press } = await open('1.000', { inputType: 'number' });
  const leave = () => {
    box.dispatchEvent(new Event('blur'));
    return [box.value, control.value];
  };
  expect(leave()).toEqual(['1.000', '1.000']);
  press('2.000', true);
  expect(leave()).toEqual(['2', '2']);
});

it('keeps the decimals of an amount that is corrected later or in its middle', async () => {
  const { box, type, press } = await open(null, { mask: MONEY_MASK });
  press('1299,90');
  type('1.|299.90');
  expect(withCaret(box)).toBe('1|299.90');

  press('12.50', true);
  box.focus();
  box.blur();
  press('5');
  expect(box.value).toBe('12.50');
});

it('takes the rest of an amount after a look at another window', async () => {
  const { box, press } = await open(null, { mask: MONEY_MASK });
  box.focus();
  press('1.2');
  box.dispatchEvent(new Event('blur'));
  press('99');
  expect(box.value).toBe('1299');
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
  expect(await wrong(MONEY_MASK, '5|')).toBe(false);
});
