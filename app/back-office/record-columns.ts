import {
  AbstractModel,
  listOf,
  type AbstractForm,
  type ModelClass,
  type SmartTableColumn,
} from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';

export interface Column extends SmartTableColumn {
  key: string;
}

/** What is told of a record, with its name. */
export interface Fact {
  label: string;
  text: string;
  isHtml?: boolean;
}

/** The columns of a class's list. Where it names none, its first attributes tell the records apart. */
export function columnsOf(pattern: AbstractModel): Column[] {
  const { smartTableOptions } = pattern.ownClass;
  const first = [...pattern.getAttributeMetada().keys()].filter((key) => key !== 'id').slice(0, 3);
  const { columns } =
    smartTableOptions ?? listOf({ id: 'ID', ...Object.fromEntries(first.map((key) => [key, inWords(key)])) });
  return Object.entries(columns).map(([key, column]) => ({ key, ...column }));
}

const isOwnText = (record: AbstractModel) => String(record) !== AbstractModel.prototype.toString.call(record);

function factOf(record: AbstractModel, { key, title, type, valuePrepareFunction }: Column): Fact {
  const value = (record as unknown as Record<string, unknown>)[key];
  const text = valuePrepareFunction ? valuePrepareFunction(value, record) : shown(value);
  return { label: title, text: text ?? '', isHtml: type === 'html' };
}

/** A record in its list: what it is called, and what else its columns tell. */
export function entryOf(record: AbstractModel, columns: Column[]): { title: string; facts: Fact[] } {
  const facts = columns.map((column) => ({ ...factOf(record, column), key: column.key }));
  const values = record as unknown as Record<string, unknown>;
  const name = facts.find(({ key, text }) => key !== 'id' && text && typeof values[key] === 'string');
  const title = isOwnText(record) ? String(record) : (name?.text ?? String(record));
  const isSaid = ({ key, text }: { key: string; text: string }) =>
    key === 'id' ? title.match(/\d+/g)?.includes(text) : text.length > 2 && title.includes(text);
  return { title, facts: facts.filter((fact) => fact.text.trim() && !isSaid(fact)) };
}

/** All that is known of a record for which its class has no form. */
export function factsOf(record: AbstractModel): Fact[] {
  const columns = columnsOf(record);
  const told = new Set(columns.map(({ key }) => key));
  const others = [...record.getAttributeMetada().keys()].filter((key) => !told.has(key));
  const values = record as unknown as Record<string, unknown>;
  return [
    ...columns.map((column) => factOf(record, column)),
    ...others.map((key) => ({ label: inWords(key), text: shown(values[key]) })),
  ].filter(({ text }) => text.trim() && text !== '{}');
}

const inWords = (key: string) => key.charAt(0).toUpperCase() + key.slice(1).replaceAll('_', ' ');

/** Descriptions are written as pages are. */
const wordsOf = (html: string) => new DOMParser().parseFromString(html, 'text/html').body.textContent;

function shown(value: unknown): string {
  if (typeof value === 'string' && value.startsWith('<')) return wordsOf(value);
  if (value instanceof Date) return value.toLocaleString('pt-BR', { dateStyle: 'short', timeStyle: 'short' });
  if (typeof value === 'boolean') return value ? 'Sim' : 'Não';
  if (Array.isArray(value)) return value.map(shown).join(', ');
  const isPlain = typeof value === 'object' && value && !(value instanceof AbstractModel);
  return isPlain ? JSON.stringify(value, null, 1) : String(value ?? '');
}

/** Whether a form has anything to fill in. */
export const hasInputs = ({ displayGroups }: AbstractForm): boolean =>
  displayGroups.some(({ groups }) =>
    groups.some(({ fields }) => fields?.some(({ type }) => type !== 'hidden')),
  );

/** The kinds of which a new record must be one, where its class only says what they share. */
export const kindsOf = (model: ModelClass): string[] =>
  Object.entries(BrevaneDataStore.config.models)
    .filter(([, kind]) => kind.prototype instanceof model && kind.endpoint === model.endpoint)
    .map(([type]) => type);
