import { invalid, notFound } from './refusal.ts';

/** The parsed query string of a request. */
export interface Query {
  filters: [name: string, value: string][];
  include: Includes;
  /** Fields of the records asked for; undefined for all. */
  fields?: Set<string>;
  /** Fields by type, also for related records: `fields[Product]=name`. */
  fieldsOf: Map<string, Set<string>>;
  sort: string[];
  /** The text from a search box; empty for no search. */
  search: string;
  page: { number: number; size: number };
}

/** The tree of related records to send along: each link with the links to follow from there. */
export type Includes = Map<string, Includes>;

const DEFAULT_PAGE_SIZE = 200;
const LARGEST_PAGE_SIZE = 1000;
const LONGEST_PATH = 8;

export function readQuery(params: URLSearchParams): Query {
  const query: Query = {
    filters: [],
    include: new Map(),
    fieldsOf: new Map(),
    sort: names(params.get('sort')),
    search: params.get('search')?.trim() ?? '',
    page: {
      number: count(params.get('page[number]') || '1'),
      size: Math.min(count(params.get('page[size]') || String(DEFAULT_PAGE_SIZE)), LARGEST_PAGE_SIZE),
    },
  };
  for (const path of names(params.get('include'))) includePath(query.include, pathOf(path, '.'));
  for (const [key, value] of params) {
    const [, group, name] = /^(filter|fields)\[(.+)\]$/.exec(key) ?? [];
    if (group === 'filter') query.filters.push([name!, value]);
    if (group === 'fields') query.fieldsOf.set(name!, firstNames(value));
  }
  if (params.get('fields')) query.fields = firstNames(params.get('fields'));
  return query;
}

/** Splits a path of links into its names. Long paths would block the server; screens use less than half the limit. */
export function pathOf(name: string, between: string | RegExp): string[] {
  const path = name.split(between);
  if (path.length > LONGEST_PATH) throw invalid(`"${name}" leva longe demais.`);
  return path;
}

function includePath(into: Includes, [first, ...rest]: string[]): void {
  if (!first) return;
  if (!into.has(first)) into.set(first, new Map());
  includePath(into.get(first)!, rest);
}

const names = (list: string | null) =>
  (list ?? '')
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean);

/** In `fields`, a name like `user.name` counts as the link `user`: the included record comes whole. */
const firstNames = (list: string | null) => new Set(names(list).map((name) => name.split('.')[0]!));

function count(text: string): number {
  const number = Number(text);
  if (Number.isInteger(number) && number > 0) return number;
  throw invalidPage();
}

export const invalidPage = () => notFound('Página inválida.');
export const unknownName = (what: 'Filtro' | 'Relacionamento' | 'Campo de ordem', name: string) =>
  invalid(`${what} desconhecido: "${name}".`);
