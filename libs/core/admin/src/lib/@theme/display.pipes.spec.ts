/*
 * Checks the pipes by calling `transform` directly, without Angular; the results are computed
 * while the table is built, so a pipe that throws fails the whole table.
 */
import { CapitalizePipe, PluralPipe, TimingPipe } from './display.pipes';

it.each([
  [new CapitalizePipe().transform('pedidos DE hoje'), 'Pedidos de hoje'],
  [new CapitalizePipe().transform(''), ''],
  [new PluralPipe().transform(1, 'order'), '1 order'],
  [new PluralPipe().transform(undefined, 'order'), '0 orders'],
  [new PluralPipe().transform(2, 'category', 'categories'), '2 categories'],
  [new TimingPipe().transform(754.9), '12:34'],
  [new TimingPipe().transform(null), '00:00'],
])('shows %j', (shown, wanted) => expect(shown).toBe(wanted));
