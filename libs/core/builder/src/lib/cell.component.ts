import { Component, computed, input } from '@angular/core';
import { AbstractModel, localTime, type SmartTableColumn, type SmartTableOptions } from '@qov/core/data';

/** A column with the name of the attribute that it shows. */
export interface Column extends SmartTableColumn {
  key: string;
}

export const columnsIn = (list: SmartTableOptions | null): Column[] =>
  Object.entries(list?.columns ?? {}).map(([key, column]) => ({ key, ...column }));

/**
 * The order in which a list starts: the key of the column that has a `sortDirection`, after a "-" for the reverse
 * order; empty if there is none.
 */
export function firstOrder(columns: readonly Column[]): string {
  const column = columns.find(({ sortDirection }) => sortDirection);
  return column ? `${column.sortDirection === 'desc' ? '-' : ''}${column.key}` : '';
}

/** The content of a cell: a text, or markup in columns of the type "html". */
export function cellText(row: object, { key, type, valuePrepareFunction }: Column): string {
  const value = (row as Record<string, unknown>)[key];
  if (valuePrepareFunction) return valuePrepareFunction(value, row) ?? '';
  return type === 'html' && typeof value === 'string' ? value : writtenOut(value);
}

function writtenOut(value: unknown): string {
  // Descriptions are stored as markup, even where the column's type is a text: show the words without the tags.
  if (typeof value === 'string' && value.startsWith('<')) return wordsOf(value);
  if (value instanceof Date) return localTime(value);
  if (typeof value === 'boolean') return value ? 'Sim' : 'Não';
  if (Array.isArray(value)) return value.map(writtenOut).join(', ');
  const isPlain = typeof value === 'object' && value && !(value instanceof AbstractModel);
  return isPlain ? JSON.stringify(value, null, 1) : String(value ?? '');
}

/** The content of a cell as it is read, also in columns of the type "html". */
export const cellWords = (row: object, column: Column): string =>
  column.type === 'html' ? wordsOf(cellText(row, column)) : cellText(row, column);

const wordsOf = (html: string) => new DOMParser().parseFromString(html, 'text/html').body.textContent;

/** The cell of a record in a table or a list. */
@Component({
  selector: '[qovCell]',
  template: `
    @if (column().type === 'html') {
      <span [innerHTML]="text()"></span>
    } @else {
      {{ text() }}
    }
  `,
})
export class CellComponent {
  readonly row = input.required<object>();
  readonly column = input.required<Column>({ alias: 'qovCell' });

  protected readonly text = computed(() => cellText(this.row(), this.column()));
}
