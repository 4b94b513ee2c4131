import type { ModelClass } from './abstract.model';

export interface SmartTableColumn {
  title: string;
  type: 'text' | 'html' | 'custom' | (string & {});
  /**
   * The name of the server's filter. `value` turns the search text into the filter's value; `choices` offers
   * fixed values instead of a search text.
   */
  filter?:
    | string
    | false
    | { key: string; value(search: string): string }
    | { key: string; prompt: string; choices: Record<string, string> };
  sort?: boolean;
  sortDirection?: 'asc' | 'desc';
  valuePrepareFunction?(cell: unknown, row: unknown): string;
}

/** How the back office lists records of a class. */
export interface SmartTableOptions {
  columns: Record<string, SmartTableColumn>;
  /** `position`: the side of a table on which the buttons stand; the right one if absent. */
  actions?: {
    add?: boolean;
    edit?: boolean;
    delete?: boolean;
    position?: 'left' | 'right';
    [setting: string]: unknown;
  };
  edit?: unknown;
  editable?: boolean;
  hideSubHeader?: boolean;
  filters?: Record<string, unknown>;
  [setting: string]: unknown;
}

type Column = Omit<SmartTableColumn, 'type'> & Partial<SmartTableColumn>;

/** The options of a list with these columns. A text stands for a column with that title and the plain value. */
export const listOf = (
  columns: Record<string, string | Column>,
  settings?: Omit<SmartTableOptions, 'columns'>,
): SmartTableOptions => ({
  ...settings,
  columns: Object.fromEntries(
    Object.entries(columns).map(([name, column]) => [
      name,
      { type: 'text', ...(typeof column === 'string' ? { title: column } : column) },
    ]),
  ),
});

/** The actions that a list offers for the records of a class. */
export const actionsOf = ({ isReadOnly, smartTableOptions }: ModelClass) => ({
  add: true,
  edit: true,
  delete: true,
  ...smartTableOptions?.actions,
  ...(isReadOnly && { add: false, delete: false }),
});
