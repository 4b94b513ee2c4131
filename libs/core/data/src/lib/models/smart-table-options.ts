export interface SmartTableColumn {
  title: string;
  type: 'text' | 'html' | 'custom' | (string & {});
  /** The filter's name; where the server wants more than the searched text, also how to write that. */
  filter?: string | false | { key: string; value(search: string): string };
  sort?: boolean;
  sortDirection?: 'asc' | 'desc';
  valuePrepareFunction?(cell: unknown, row: unknown): string;
}

/** How the back office lists records of a class. */
export interface SmartTableOptions {
  columns: Record<string, SmartTableColumn>;
  actions?: unknown;
  edit?: unknown;
  editable?: boolean;
  hideSubHeader?: boolean;
  filters?: Record<string, unknown>;
  [setting: string]: unknown;
}
