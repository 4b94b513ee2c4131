import { isCountedInPortions, isLimitedByWeight, isPricedByKilo } from './measure';

it.each([
  { unit_type: 'by_weight', is: [true, true, true] },
  { unit_type: 'weight_by_unit', is: [true, true, false] },
  { unit_type: 'BY_WEIGHT', is: [true, false, false] },
  { unit_type: 'regular', is: [false, false, false] },
  { unit_type: null, is: [false, false, false] },
])('$unit_type: priced by the kilo, limited by weight, counted in portions: $is', ({ unit_type, is }) => {
  const sold = { unit_type };
  expect([isPricedByKilo(sold), isLimitedByWeight(sold), isCountedInPortions(sold)]).toEqual(is);
});
