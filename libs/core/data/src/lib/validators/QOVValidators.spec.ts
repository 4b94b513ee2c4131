/*
 * Runs a table of values through the form checks and looks at the first error key that each one
 * yields. A good value must give no error, and a bad one exactly the key named in its row. The
 * clock is frozen at noon on 15 June 2026, since the age check reads the current time.
 */
import { FormControl, type ValidatorFn } from '@angular/forms';
import { QOVValidators } from './QOVValidators';

const { json, url, slug, date, over18, cpf, rg, cnpj, fullName, cellphone } = QOVValidators;

describe('QOVValidators', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 5, 15, 12) }));
  afterEach(() => vi.useRealTimers());

  // A passing check returns null, which ends up as undefined here, so that the filters below can
  // treat a pass as falsy.
  const errorOf = (check: ValidatorFn, value: unknown) => Object.keys(check(new FormControl(value)) ?? {})[0];

  // With the clock frozen, 16/06/2008 lies 6573.5 days back; divided by 365.2425 that is 17.998
  // years, so it fails. 14/06/2008 gives 18.003 and passes.
  it.each<[string, string, ValidatorFn, unknown[], unknown[]]>([
    ['json', 'pattern', json, ['{"a": [1]}', { a: 1 }], ['{a: 1}']],
    ['url', 'pattern', url, ['https://a.com/b?c', 'ftp://a'], ['a.com', 'http://a b', 'xhttp://a']],
    ['slug', 'pattern', slug, ['pagina-inicial/promo_1'], ['Pagina', 'a.b', 'a b', 'maçã']],
    [
      'date',
      'invalidDate',
      date(),
      ['29/02/2024'],
      ['', '29/02/2023', '31/04/2024', '1/02/2024', '01-02-2024', '01/13/2024', ' 01/02/2024'],
    ],
    [
      'over18',
      'notOver18',
      over18(),
      ['14/06/2008', '16/06/200', '99/99/2020'],
      ['16/06/2008', '01/01/2030'],
    ],
    [
      'cpf',
      'invalidCPF',
      cpf(),
      ['123.456.789-09', '12345678909'],
      ['123.456.789-10', '123.456.789-19', '111.111.111-11', '123456789090', 'x'],
    ],
    ['rg', 'invalidRG', rg(), ['12.345.6'], ['1234567']],
    [
      'cnpj',
      'invalidCNPJ',
      cnpj(),
      ['11.222.333/0001-81', '00.000.000/0000-00'],
      ['11.222.333/0001-82', '11.222.333/0001-91', '1122233300018'],
    ],
    ['fullName', 'invalidName', fullName(), ['Ana Lima'], [' Ana ', '  ', 'Ana\tLima']],
    ['cellphone', 'minlength', cellphone(), ['(', '(11) 3333-4444'], ['11', '(11) 3333-444']],
  ])('%s reports %s for wrong values only', (name, error, check, good, bad) => {
    // An empty date is wrong in itself, as no day can be read from it; the other checks let empty
    // fields pass.
    const emptyOnes = name === 'date' ? [] : ['', null];
    expect([...good, ...emptyOnes].filter((value) => errorOf(check, value))).toEqual([]);
    expect(bad.filter((value) => errorOf(check, value) !== error)).toEqual([]);
  });
});
