/*
 * Pins down the texts about quantities that the collector reads, in two tables: the amounts of a
 * line, and the warning about an excessive weight. Plain objects with just the fields in use take
 * the place of order lines.
 */
import type { OrderLineModel } from '@qov/plugins/store';
import { excessText, getAproxWeight, getFulfilledQty, getTotalQty } from './line-quantities';

// `shown` joins the picked, ordered and approximate amounts. A picked weight of 1.2503 keeps its
// four decimals, while the approximate one is rounded to 1,2Kg. In the last row `total_weight`
// wins over 0.2 x 3.25 = 0.65 kg.
it.each([
  { unit_type: 'by_weight', weight: '0.100', quantity: 5, picked: 0.25, shown: '250g/500g (500g)' },
  { unit_type: 'by_weight', weight: '1', quantity: 1.234, picked: 1.2503, shown: '1.2503Kg/1.234Kg (1,2Kg)' },
  { unit_type: 'by_weight', weight: '0.5', quantity: 2, picked: 1, shown: '1Kg/1Kg (1Kg)' },
  { unit_type: 'weight_by_unit', weight: '0.4', quantity: 3, picked: 0, shown: '0g/3 (1,2Kg)' },
  { unit_type: 'by_weight', weight: null, quantity: 2, picked: 0, shown: '0g/2 ()' },
  { unit_type: 'regular', weight: '1', quantity: 150, picked: 120, shown: '120/150 ()' },
  { unit_type: undefined, quantity: 2, picked: 1, shown: '1/2 ()' },
  { unit_type: 'by_weight', weight: '0.2', quantity: 1.25, picked: 1.25, replaces: '7', shown: '1.25Kg/ ()' },
  {
    unit_type: 'by_weight',
    weight: '0.2',
    quantity: 3.25,
    picked: 3.25,
    total_weight: '3.250',
    shown: '3.25Kg/3.25Kg (3,3Kg)',
  },
])(
  'shows $picked of $quantity x $weight kg $unit_type as $shown',
  ({ quantity, picked, replaces, total_weight, shown, ...sold }) => {
    const line = {
      sold,
      replaces,
      total_weight,
      quantity,
      quantity_fulfilled: picked,
    } as unknown as OrderLineModel;
    expect(`${getFulfilledQty(line)}/${getTotalQty(line)} (${getAproxWeight(line)})`).toBe(shown);
  },
);

// The limit is twice 3 x 0.3 = 0.9 kg, and 1.8 itself must stay silent. A bare floating-point
// product, 0.8999999999999999, would already bring up the warning.
it.each([
  { unit_type: 'by_weight', picked: 1.8, text: '' },
  { unit_type: 'by_weight', picked: 200, text: 'O cliente pediu 900g. 200Kg custam R$ 1.198,00.' },
  {
    unit_type: 'weight_by_unit',
    picked: 1.85,
    text: 'O cliente pediu 3 unid. (900g). 1.85Kg custa R$ 11,08.',
  },
  { unit_type: 'by_weight', picked: 1, isAdded: true, text: '1Kg custa R$ 5,99.' },
  { unit_type: 'regular', picked: 200, text: '' },
])('warns of $picked of 3 x 0.3 kg $unit_type: "$text"', ({ unit_type, picked, isAdded = false, text }) => {
  const line = { sold: { unit_type, weight: '0.3' }, quantity: 3, unit_price: 5.99 } as OrderLineModel;
  // The formatted price has a no-break space after "R$". Replacing the first one is enough, as a
  // text holds one price.
  expect(excessText(line, picked, isAdded).replace('\u00a0', ' ')).toBe(text);
});
