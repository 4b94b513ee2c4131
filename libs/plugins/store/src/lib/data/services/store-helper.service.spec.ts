/*
 * Checks how a price splits into reais and cents, and how a line's note is joined.
 */
import { StoreHelperService } from './store-helper.service';

const helper = new StoreHelperService();

it.each([
  [129.79, '129', '79'],
  ['3.5', '3', '50'],
  [5, '5', '00'],
  [0.07, '0', '07'],
  [19.999, '20', '00'],
])('splits the price %s into %s and %s', (price, whole, cents) => {
  // Both parts come from the same rounded cents: 19.999 becomes 2000, hence 20 and 00.
  expect([helper.getWholeUnits(price), helper.getPartialUnits(price)]).toEqual([whole, cents]);
});

it.each([
  ['Fatiado', 'bem fino', 'Fatiado|bem fino'],
  ['', 'bem fino', 'bem fino'],
  [null, undefined, ''],
])('joins the option %s and the comment %s', (option, comment, note) => {
  expect(helper.getCustomerNote(option, comment)).toBe(note);
});
