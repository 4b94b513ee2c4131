/*
 * Checks the sort order and the search box of a `TableView` fed by plain signals, without
 * rendering a table. The table of cases sorts cells downwards, then upwards. The last test changes
 * the rows under a view that is already sorted.
 */
import { signal } from '@angular/core';
import { TableView } from './table-view';

it.each([
  { what: 'numbers by their size, also those stored as texts', cells: ['-2', 1.25, '1.5', '9', 10] },
  { what: 'amounts as people write them', cells: ['', '-50,00', '89,90', '100', '184,10', 'R$ 1.200,00'] },
  {
    what: 'dates by their time',
    cells: [new Date(2025, 10, 30), new Date(2026, 0, 2), new Date(2026, 1, 1)],
  },
  {
    what: 'texts by the alphabet, empty ones first',
    cells: [null, 'Água', 'banana 2', 'Banana 10', 'cebola'],
  },
])('sorts $what, from both ends', ({ cells }) => {
  // The cells are listed in ascending order; moving the first two to the end makes the rows start
  // unsorted.
  const rows = [...cells.slice(2), ...cells.slice(0, 2)].map((cell) => ({ key: {}, values: { cell } }));
  const columns = [{ key: 'cell', title: 'Cell', type: 'text', sortDirection: 'desc' as const }];
  const view = new TableView(signal(rows), signal(columns));
  const shown = () => view.shown().map(({ values }) => values.cell);
  expect(shown()).toEqual([...cells].reverse());
  view.sortBy(columns[0]!);
  expect(shown()).toEqual(cells);
});

it('keeps changed rows in their places, and the search box although the table has become short', () => {
  const rows = signal(Array.from({ length: 21 }, (_row, cell) => ({ key: { cell }, values: { cell } })));
  const columns = [{ key: 'cell', title: 'Cell', type: 'text', sortDirection: 'desc' as const }];
  const view = new TableView(rows, signal(columns));
  const first = () => view.shown()[0]!.values.cell;
  expect([first(), view.hasSearch()]).toEqual([20, true]);
  // The spread keeps the same `key` object, so the keys count as unchanged and nothing is sorted
  // anew: -1 stays where 20 was.
  rows.update((all) => all.map((row) => (row.key.cell === 20 ? { ...row, values: { cell: -1 } } : row)));
  expect(first()).toBe(-1);
  // A changed set of keys does sort again, by the current values: -1 goes last and 19 leads.
  rows.update((all) => all.slice(1));
  expect([first(), view.hasSearch()]).toEqual([19, true]);
});
