/*
 * Checks the weight texts: grams below one kilogram, where "0.0754" is 75.4 rounded to 75,
 * otherwise kilograms with a comma, and nothing for null or "1.2.3".
 */
import { ProductHelperService } from './product-helper.service';

describe('ProductHelperService', () => {
  it.each([
    { weight: '0.500', text: '500g' },
    { weight: '0.0754', text: '75g' },
    { weight: '1.000', text: '1Kg' },
    { weight: '1.250', text: '1,25Kg' },
    { weight: '2,5', text: '2,5Kg' },
    { weight: '0.5 kg', text: '500g' },
    { weight: '1.2.3', text: '' },
    { weight: null, text: '' },
  ])('shows $weight as "$text"', ({ weight, text }) =>
    expect(new ProductHelperService().getUnitWeight({ weight })).toBe(text),
  );
});
