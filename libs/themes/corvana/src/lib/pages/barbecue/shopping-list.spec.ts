/*
 * Pins the exact texts of the quantities for several groups of guests, so that a change to a
 * factor, a rounding or the order of the products shows up.
 */
import { shoppingList } from './shopping-list';

describe('shoppingList', () => {
  // Joins the quantities in list order; labels, icons and search texts are not compared.
  const amounts = (men: number, women: number, children: number, beerDrinkers: number) =>
    shoppingList({ men, women, children, beerDrinkers })
      .map(({ quantity }) => quantity)
      .join(', ');

  it.each([
    {
      guests: [2, 2, 1, 3],
      amount: '1.70 Kg, 12 unid., 43 g, 4.75 L, 2.25 L, 850 g, 11.60 Kg, 10 unid.',
    },
    { guests: [1, 0, 0, 0], amount: '400 g, 0 unid., 10 g, 1 L, 500 mL, 200 g, 1.20 Kg, 2.50 unid.' },
    { guests: [0, 0, 0, 1], amount: '0 g, 4 unid., 0 g, 0 mL, 0 mL, 0 g, 2 Kg, 0 unid.' },
    // Floating-point sums: "3.00 Kg" comes from 2.999…, "17 g" from 17.499…. Exact sums would give "3 Kg" and "18 g".
    { guests: [0, 1, 9, 0], amount: '3.00 Kg, 0 unid., 75 g, 7.75 L, 2.75 L, 1.50 Kg, 8.40 Kg, 11 unid.' },
    { guests: [1, 1, 0, 0], amount: '700 g, 0 unid., 17 g, 2 L, 1 L, 350 g, 2.40 Kg, 4.50 unid.' },
  ])('has $amount for $guests', ({ guests, amount }) => {
    // The table's arrays are typed as `number[]`, which cannot be spread into four fixed
    // parameters without this cast.
    expect(amounts(...(guests as [number, number, number, number]))).toBe(amount);
  });
});
