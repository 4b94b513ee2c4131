import type { Call } from './extension.ts';
import { unknownName, type Includes, type Query } from './query.ts';
import type { Reader } from './reader.ts';
import type { Kind, Link } from './schema.ts';
import type { Entry } from './world.ts';

interface Identifier {
  type: string;
  id: string;
}

interface Resource extends Identifier {
  attributes: Record<string, unknown>;
  relationships?: Record<string, { data: Identifier | Identifier[] | null }>;
}

export interface Document {
  data: Resource | Resource[];
  included?: Resource[];
}

/** Writes records as JSON:API, with what the request wants included. */
export class Writer {
  private readonly reader: Reader;
  private readonly call: Call;
  private readonly query: Query;
  private readonly origin: string;

  constructor(reader: Reader, call: Call, query: Query) {
    this.reader = reader;
    this.call = call;
    this.query = query;
    this.origin = new URL(call.request.url).origin;
  }

  one(kind: Kind, row: Entry): Document {
    const { fields } = this.query;
    const always = (fields && kind.rules.always) || [];
    const include = new Map(this.query.include);
    for (const field of always)
      if (this.reader.schema.linksFrom(kind).has(field) && !include.has(field)) include.set(field, new Map());
    const { data, ...rest } = this.write(kind, [row], include, fields && new Set([...fields, ...always]));
    return { data: data[0]!, ...rest };
  }

  list(kind: Kind, rows: Entry[]): Document {
    return this.write(kind, rows, this.query.include, this.query.fields);
  }

  private write(kind: Kind, rows: Entry[], include: Includes, wanted?: Set<string>) {
    this.checkIncludes(kind, include);
    const data = rows.map((row) => this.resource(kind, row, include, wanted));
    const known = new Set(rows.map((row) => keyOf(kind, row)));
    const included: Resource[] = [];
    for (const row of rows) this.addRelated(kind, row, include, wanted, known, included);
    return { data, ...(include.size && { included }) };
  }

  private addRelated(
    kind: Kind,
    row: Entry,
    include: Includes,
    wanted: Set<string> | undefined,
    known: Set<string>,
    included: Resource[],
  ): void {
    const fields = this.fieldsOf(kind, row, wanted);
    for (const [field, next] of include) {
      if (fields && !fields.has(field)) continue;
      const link = this.reader.schema.linksFrom(kind).get(field)!;
      for (const other of this.reader.related(row, field, link)) {
        const key = keyOf(link.to, other);
        if (!known.has(key)) {
          known.add(key);
          included.push(this.resource(link.to, other, next, undefined));
        }
        this.addRelated(link.to, other, next, undefined, known, included);
      }
    }
  }

  private resource(kind: Kind, row: Entry, include: Includes, wanted?: Set<string>): Resource {
    const fields = this.fieldsOf(kind, row, wanted);
    const links = this.reader.schema.linksFrom(kind);
    const attributes: Resource['attributes'] = {};
    for (const field of fields ?? [...Object.keys(row), ...Object.keys(kind.rules.computed ?? {})]) {
      if (field === 'id' || field === 'subtype' || links.has(field) || this.reader.hides(kind, field))
        continue;
      const value = this.reader.value(kind, row, field);
      if (value !== undefined) attributes[field] = withOrigin(value, this.origin);
    }
    const relationships: Resource['relationships'] = {};
    for (const [field, link] of links) {
      // Lists that nobody asked for stay out: the app would take an empty one for the whole truth.
      const asked = fields ? fields.has(field) : !link.many || include.has(field);
      if (asked && !this.reader.hides(kind, field))
        relationships[field] = { data: this.identifiers(row, field, link) };
    }
    return { ...identifier(kind, row), attributes, relationships };
  }

  private fieldsOf(kind: Kind, row: Entry, wanted?: Set<string>): Set<string> | undefined {
    return this.query.fieldsOf.get(row.subtype ?? kind.name) ?? this.query.fieldsOf.get(kind.name) ?? wanted;
  }

  private identifiers(row: Entry, field: string, link: Link): Identifier | Identifier[] | null {
    if (link.many) return this.reader.related(row, field, link).map((other) => identifier(link.to, other));
    const other = this.call.world.get(link.to.name, row[field]);
    return other ? identifier(link.to, other) : null;
  }

  private checkIncludes(kind: Kind, include: Includes): void {
    for (const [field, next] of include) {
      const link = this.reader.schema.linksFrom(kind).get(field);
      if (!link || this.reader.hides(kind, field)) throw unknownName('Relacionamento', field);
      this.checkIncludes(link.to, next);
    }
  }
}

/** Puts the server's address before its pictures: the app would look for a bare path on its own origin. */
export function withOrigin(value: unknown, origin: string): unknown {
  if (typeof value !== 'string' || !value.includes('/media/')) return value;
  return value.replace(/(^|["'])\/media\//g, `$1${origin}/media/`);
}

const identifier = (kind: Kind, row: Entry): Identifier => ({ type: row.subtype ?? kind.name, id: row.id });
const keyOf = (kind: Kind, row: Entry) => `${kind.name} ${row.id}`;
