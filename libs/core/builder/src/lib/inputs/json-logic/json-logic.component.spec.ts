/*
 * Drives the rendered JSON-logic field through DOM events and compares the rule in its form
 * control with the text in its value box. `open` builds the field around a stored rule and returns
 * helpers that type a value or choose another comparison. The tests cover typed values, stored
 * values that nobody edits, and a value that is read anew after the comparison changes.
 */
import { provideHttpClient } from '@angular/common/http';
import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { COUNT_MASK, MONEY_MASK } from '@qov/core/decorator';
import { BuilderFormJsonLogicComponent } from './json-logic.component';

/**
 * `Cart.other` is left out on purpose: it stands for a variable without an amount mask.
 */
const AMOUNTS = { 'Cart.subtotal': MONEY_MASK, 'Cart.total_quantity': COUNT_MASK };

const compare = (variable: string, comparison: string, value: unknown) => ({
  AND: [{ [comparison]: [{ var: variable }, value] }],
});

beforeEach(() => TestBed.configureTestingModule({ providers: [provideHttpClient()] }));

async function open(rule: unknown) {
  const control = new FormControl(rule);
  const fixture = TestBed.createComponent(BuilderFormJsonLogicComponent, {
    bindings: [
      inputBinding('config', signal({ type: 'jsonLogic', name: 'rule', json_logic_amounts: AMOUNTS })),
      inputBinding('group', signal(new FormGroup({ rule: control }))),
    ],
  });
  document.body.append(fixture.nativeElement);
  await fixture.whenStable();
  const box: HTMLInputElement = fixture.nativeElement.querySelector('input[aria-label=Value]');
  const comparison: HTMLSelectElement = fixture.nativeElement.querySelector('select.comparison');
  return {
    box,
    control,
    async type(text: string) {
      // With the old text selected, the first key replaces it and the later ones follow the caret.
      box.select();
      for (const key of text) {
        box.dispatchEvent(new Event('beforeinput'));
        box.setRangeText(key, box.selectionStart!, box.selectionEnd!, 'end');
        box.dispatchEvent(new Event('input'));
        // Each key is rendered before the next one, so a reaction that rewrote the box or moved
        // the caret would show in the result.
        await fixture.whenStable();
      }
      box.blur();
      // `blur()` fires an event only on a focused element, so the event is also dispatched by
      // hand.
      box.dispatchEvent(new Event('blur'));
    },
    async compareBy(operator: string) {
      comparison.value = operator;
      // Setting `value` from a script fires no `change` event.
      comparison.dispatchEvent(new Event('change'));
      await fixture.whenStable();
    },
  };
}

// `amount` is expected for a variable with a mask, under either comparison; null means that the
// text is refused. Without a mask, `other` is expected for `<` and `text` for `==`. So "1.500"
// becomes 1500 for a price but stays "1.500" where another variable is tested for equality.
it.each([
  { typed: '1.500', amount: '1500', other: '1500', text: '1.500' },
  { typed: 'R$ 1.500', amount: '1500', other: '1500', text: 'R$ 1.500' },
  { typed: '1.500,00', amount: '1500.00', other: '1500', text: '1.500,00' },
  { typed: '1,500.00', amount: '1500.00', other: '1,500.00', text: '1,500.00' },
  { typed: '1500,5', amount: '1500.5', other: '1500.5', text: '1500,5' },
  { typed: '1.000.000', amount: '1000000', other: '1000000', text: '1.000.000' },
  { typed: '12.5', amount: '12.5', other: '12.5', text: '12.5' },
  { typed: '10,20,30', amount: '10.20', other: '10,20,30', text: '10,20,30' },
  { typed: 'novo', amount: null, other: 'novo', text: 'novo' },
])(
  'compares a price with $amount, another variable with $other or with the text, where $typed is typed',
  async ({ typed, amount, other, text }) => {
    const cases = [
      { variable: 'Cart.subtotal', comparison: '>=', value: amount },
      { variable: 'Cart.subtotal', comparison: '==', value: amount },
      { variable: 'Cart.other', comparison: '<', value: other },
      { variable: 'Cart.other', comparison: '==', value: text },
    ];
    for (const { variable, comparison, value } of cases) {
      const { box, control, type } = await open(compare(variable, comparison, '7'));
      await type(typed);
      // A refused text such as "novo" makes the control invalid and leaves an empty string in both
      // the rule and the box.
      expect(control.valid).toBe(value !== null);
      expect(control.value).toEqual(compare(variable, comparison, value ?? ''));
      expect(box.value).toBe(value ?? '');
    }
  },
);

// Leaving the box without typing must not rewrite the rule: the number 1500 stays a number, and
// even "muito" stays valid, since values are judged only on an edit.
it.each(['1.500,00', '1,5', 'muito', 1500, null])('leaves a stored %j as it is', async (stored) => {
  const { box, control } = await open(compare('Cart.subtotal', '>=', stored));
  box.dispatchEvent(new Event('blur'));
  expect(box.value).toBe(String(stored ?? ''));
  expect([control.value, control.valid]).toEqual([compare('Cart.subtotal', '>=', stored), true]);
});

it('reads a value anew when the comparison changes', async () => {
  // Under `==` the text counts as it stands, while `>` reads its point as a thousands separator.
  const { box, control, compareBy } = await open(compare('Cart.other', '==', '1.500'));
  await compareBy('>');
  expect(control.value).toEqual(compare('Cart.other', '>', '1500'));
  expect(box.value).toBe('1500');
});
