import { cellText, columnsIn, type Column } from '@qov/core/builder';
import { AbstractModel, listOf, type AbstractForm, type ModelClass } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';

/** The columns of a class's list. Where it names none, its first attributes tell the records apart. */
export function columnsOf(pattern: AbstractModel): Column[] {
  const { smartTableOptions } = pattern.ownClass;
  if (smartTableOptions) return columnsIn(smartTableOptions);
  const first = [...pattern.getAttributeMetada().keys()].filter((key) => key !== 'id').slice(0, 3);
  return columnsIn(listOf({ id: 'ID', ...Object.fromEntries(first.map((key) => [key, inWords(key)])) }));
}

const isOwnText = (record: AbstractModel) => String(record) !== AbstractModel.prototype.toString.call(record);

/** The title of a record in its list, and the columns whose text the title doesn't contain already. */
export function entryOf(record: AbstractModel, columns: Column[]): { title: string; columns: Column[] } {
  const cells = columns.map((column) => ({ column, text: cellText(record, column).trim() }));
  const values = record as unknown as Record<string, unknown>;
  const name = cells.find(
    ({ column: { key, type }, text }) =>
      key !== 'id' && type !== 'html' && text && typeof values[key] === 'string',
  );
  const title = isOwnText(record) ? String(record) : (name?.text ?? String(record));
  const isSaid = ({ column: { key }, text }: { column: Column; text: string }) =>
    key === 'id'
      ? title.match(/\d+/g)?.includes(text)
      : // A linked record may be named by a word of the title.
        typeof values[key] !== 'object' && text.length > 2 && title.includes(text);
  return {
    title,
    columns: cells.filter((cell) => cell.text && !isSaid(cell)).map(({ column }) => column),
  };
}

/** The columns that show a whole record, for classes without a form. Empty ones are left out. */
export function factsOf(record: AbstractModel): Column[] {
  const columns = columnsOf(record);
  const told = new Set(columns.map(({ key }) => key));
  const others = [...record.getAttributeMetada().keys()].filter((key) => !told.has(key));
  return [...columns, ...others.map((key) => ({ key, title: inWords(key), type: 'text' }))].filter(
    (column) => !['', '{}'].includes(cellText(record, column).trim()),
  );
}

const inWords = (key: string) => key.charAt(0).toUpperCase() + key.slice(1).replaceAll('_', ' ');

/** Whether a form has anything to fill in. */
export const hasInputs = ({ displayGroups }: AbstractForm): boolean =>
  displayGroups.some(({ groups }) =>
    groups.some(({ fields }) => fields?.some(({ type }) => type !== 'hidden')),
  );

/** The subclasses of a base class, if it has any: a new record must be of one of these types. */
export const kindsOf = (model: ModelClass): string[] =>
  Object.entries(BrevaneDataStore.config.models)
    .filter(([, kind]) => kind.prototype instanceof model && kind.endpoint === model.endpoint)
    .map(([type]) => type);
