/*
 * Checks the text that quantityOf gives for ordered and picked quantities of each way of selling.
 * The expected texts are compared exactly, down to the decimal comma.
 */
import { registerLocaleData } from '@angular/common';
import pt from '@angular/common/locales/pt';
import type { OrderLineModel } from '@qov/plugins/store';
import { quantityOf } from './order-line.component';

// Has to run before the cases, because formatNumber throws for a locale without data.
registerLocaleData(pt);

it.each([
  { unit_type: 'by_weight', quantity: 2, picked: 0, shown: '1,000 Kg' },
  { unit_type: 'by_weight', quantity: 2, picked: 0.987, shown: '0,987 Kg' },
  { unit_type: 'by_weight', quantity: 1.25, total_weight: '1.250', picked: 0, shown: '1,250 Kg' },
  { unit_type: 'weight_by_unit', quantity: 1.25, total_weight: '1.250', picked: 0, shown: '1,250 Kg' },
  { unit_type: 'weight_by_unit', quantity: 3, picked: 0, shown: '3' },
  { unit_type: 'weight_by_unit', quantity: 3, picked: 1.2, shown: '1,200 Kg' },
  { unit_type: 'regular', quantity: 3, picked: 2.5, shown: '3' },
  { unit_type: undefined, quantity: 2, picked: 0, shown: '2' },
])('shows $quantity of $unit_type with $picked picked as $shown', ({ unit_type, picked, shown, ...line }) => {
  // Each piece weighs 0.5, so 2 pieces "by_weight" make "1,000 Kg". With a total_weight, that one
  // counts: 1.25 gives "1,250 Kg", not 1.25 × 0.5.
  const sold = { unit_type, weight: '0.500' };
  expect(quantityOf({ sold, ...line, quantity_fulfilled: picked } as OrderLineModel)).toBe(shown);
});
