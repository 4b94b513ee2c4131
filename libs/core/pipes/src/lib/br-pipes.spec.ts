/*
 * Runs the three pipes through one table, as plain objects without Angular, because `transform`
 * needs nothing injected.
 */
import { BrPhonePipe } from './br-phone.pipe';
import { BrPostalCodePipe } from './br-postal-code.pipe';
import { BrTaxvatPipe } from './br-taxvat.pipe';

// Nine digits fit neither phone pattern and come back bare. Of thirteen, the longer pattern groups
// the first eleven, and the last two stay at the end. `null` comes back as it is.
it.each([
  { pipe: BrPhonePipe, value: '1133334444', shown: '(11) 3333-4444' },
  { pipe: BrPhonePipe, value: '(11) 98765-4321', shown: '(11) 98765-4321' },
  { pipe: BrPhonePipe, value: '5511987654321', shown: '(55) 11987-654321' },
  { pipe: BrPhonePipe, value: '987-654-321', shown: '987654321' },
  { pipe: BrPostalCodePipe, value: '01001000', shown: '01001-000' },
  { pipe: BrPostalCodePipe, value: '01001-0009', shown: '01001-000' },
  { pipe: BrPostalCodePipe, value: '0100100', shown: '0100100' },
  { pipe: BrTaxvatPipe, value: '52998224725', shown: '529.982.247-25' },
  { pipe: BrTaxvatPipe, value: '11222333000181', shown: '11.222.333/0001-81' },
  { pipe: BrTaxvatPipe, value: '529.982.247-251', shown: '529982247251' },
  { pipe: BrTaxvatPipe, value: null, shown: null },
])('$pipe.name shows $value as $shown', ({ pipe, value, shown }) => {
  expect(new pipe().transform(value)).toBe(shown);
});
