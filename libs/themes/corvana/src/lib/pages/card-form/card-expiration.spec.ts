/*
 * Checks which message, if any, each typed expiration date gets, including which one wins when
 * several things are wrong.
 */
import { FormControl } from '@angular/forms';
import { cardExpiration } from './card-expiration';

describe('cardExpiration', () => {
  // Months count from 0, so this is June 2026: "06/26" is already refused and "07/26" is the first
  // to pass.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 5, 15) }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['', undefined],
    ['07/26', undefined],
    ['03/29', undefined],
    ['06/26', 'Vencimento inválido'],
    ['00/29', 'Vencimento inválido'],
    ['03', 'Vencimento inválido'],
    ['03/2', 'Ano inválido'],
    ['13/25', 'Ano inválido'],
    ['13/29', 'Mês inválido'],
  ])('says of "%s": %s', (text, problem) => {
    expect(cardExpiration(new FormControl(text, { nonNullable: true }))?.expiration).toBe(problem);
  });
});
