import type { Call } from './extension.ts';
import { pathOf, unknownName } from './query.ts';
import type { Reader } from './reader.ts';
import type { Kind, Link } from './schema.ts';
import type { Entry } from './world.ts';

type Test = (row: Entry) => boolean;

/** Conditions on one record. Those behind the same link must be true for the same related record. */
interface Branch {
  kind: Kind;
  tests: Test[];
  links: { field: string; link: Link; branch: Branch }[];
  /** Results for records already tested: many paths lead to the same one. */
  judged: Map<Entry, boolean>;
}

const newBranch = (kind: Kind): Branch => ({ kind, tests: [], links: [], judged: new Map() });

/** One test for all filters of a request, named like `inventory__quantity__gt` or `user.id`. */
export function matching(filters: [string, string][], kind: Kind, reader: Reader, call: Call): Test {
  const root = newBranch(kind);
  for (const [name, value] of filters) {
    const own = kind.rules.filters?.[name];
    if (own) root.tests.push((row) => own(row, value, call));
    else addTest(root, name, pathOf(name, /__|\./), value, reader);
  }
  return (row) => holds(root, row, reader);
}

/** The test for a search box: every word must occur in some text attribute of the record. */
export function finding(text: string, kind: Kind, reader: Reader, call: Call): Test {
  if (!text) return () => true;
  const own = kind.rules.filters?.search;
  if (own) return (row) => own(row, text, call);
  const words = folded(text).split(/\s+/);
  return (row) => {
    const { created: _made, updated: _saved, ...attributes } = reader.attributes(kind, row);
    const texts = Object.values(attributes).filter((value) => typeof value === 'string');
    const searched = folded(texts.join('\n'));
    return words.every((word) => searched.includes(word));
  };
}

function holds(branch: Branch, row: Entry, reader: Reader): boolean {
  const known = branch.judged.get(row);
  if (known !== undefined) return known;
  const verdict =
    branch.tests.every((test) => test(row)) &&
    branch.links.every(({ field, link, branch: next }) =>
      reader.related(row, field, link).some((other) => holds(next, other, reader)),
    );
  branch.judged.set(row, verdict);
  return verdict;
}

function addTest(branch: Branch, name: string, path: string[], value: string, reader: Reader): void {
  const [field, ...rest] = path as [string, ...string[]];
  const links = reader.schema.linksFrom(branch.kind);
  const asId = field.endsWith('_id') && links.has(field.slice(0, -3)) ? field.slice(0, -3) : undefined;
  const linked = links.has(field) ? field : asId;

  if (linked) {
    const link = links.get(linked)!;
    const ofId = comparison(rest[0] === 'id' ? rest.slice(1) : rest);
    if (!ofId) addTest(branchBehind(branch, linked, link), name, rest, value, reader);
    else if (link.many) branchBehind(branch, linked, link).tests.push(fieldTest('id', ofId(value)));
    else branch.tests.push(fieldTest(linked, ofId(value)));
    return;
  }
  const compare = comparison(rest);
  if (!compare || !reader.knows(branch.kind, field)) throw unknownName('Filtro', name);
  const holds = compare(value);
  branch.tests.push((row) => holds(reader.value(branch.kind, row, field)));
}

const fieldTest =
  (field: string, holds: (held: unknown) => boolean): Test =>
  (row) =>
    holds(row[field]);

function branchBehind(branch: Branch, field: string, link: Link): Branch {
  let found = branch.links.find((other) => other.field === field);
  if (!found) branch.links.push((found = { field, link, branch: newBranch(link.to) }));
  return found.branch;
}

type Comparison = (asked: string) => (held: unknown) => boolean;

/** The comparison at the end of a filter's name, such as `gt`; undefined if the name goes on to another field. */
function comparison(end: string[]): Comparison | undefined {
  return end.length > 1 ? undefined : COMPARE.get(end[0] ?? 'exact');
}

const COMPARE = new Map<string, Comparison>(
  Object.entries({
    exact: (asked) => (held) => same(held, asked),
    is: (asked) => (held) => same(held, asked),
    in: (asked) => {
      const list = asked.split(',').map((one) => one.trim());
      return (held) => list.some((one) => one !== '' && same(held, one));
    },
    gt: (asked) => (held) => held != null && order(held, asked) > 0,
    gte: (asked) => (held) => held != null && order(held, asked) >= 0,
    lt: (asked) => (held) => held != null && order(held, asked) < 0,
    lte: (asked) => (held) => held != null && order(held, asked) <= 0,
    contains: (asked) => (held) => String(held ?? '').includes(asked),
    icontains: (asked) => {
      const part = folded(asked);
      return (held) => folded(String(held ?? '')).includes(part);
    },
  }),
);

function same(held: unknown, asked: string): boolean {
  if (Array.isArray(held)) return held.some((one) => same(one, asked));
  if (typeof held === 'boolean') return held === (asked === '1' || asked.toLowerCase() === 'true');
  if (typeof held === 'number') return asked !== '' && held === Number(asked);
  return String(held ?? '') === asked;
}

const TEXTS = new Intl.Collator('pt-BR');

/** Sorts numbers by size, also those written as text, all else by the alphabet, and empty values last. */
export function order(one: unknown, other: unknown): number {
  const empty = Number(one == null || one === '') - Number(other == null || other === '');
  if (empty || one == null || one === '') return empty;
  const difference = Number(one) - Number(other);
  return Number.isNaN(difference) ? TEXTS.compare(String(one), String(other)) : difference;
}

/** Without capitals and accents, as people search. */
const folded = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
