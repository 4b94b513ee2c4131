import { signal } from '@angular/core';
import { TableView } from './table-view';

it.each([
  { what: 'numbers by their size, also those stored as texts', cells: ['-2', 1.25, '1.5', '9', 10] },
  {
    what: 'dates by their time',
    cells: [new Date(2025, 10, 30), new Date(2026, 0, 2), new Date(2026, 1, 1)],
  },
  {
    what: 'texts by the alphabet, empty ones first',
    cells: [null, 'Água', 'banana 2', 'Banana 10', 'cebola'],
  },
])('sorts $what, from both ends', ({ cells }) => {
  const rows = [...cells.slice(2), ...cells.slice(0, 2)].map((cell) => ({ values: { cell } }));
  const columns = [{ key: 'cell', title: 'Cell', type: 'text', sortDirection: 'desc' as const }];
  const view = new TableView(signal(rows), signal(columns));
  const shown = () => view.shown().map(({ values }) => values.cell);
  expect(shown()).toEqual([...cells].reverse());
  view.sortBy(columns[0]!);
  expect(shown()).toEqual(cells);
});
