/*
 * Turns store records into JSON:API documents. `one` and `list` both end in `write`, which checks
 * the include paths, gathers the requested and related records in a `Found`, and then writes them
 * as resources. Gathering first lets a record that several paths reach appear once, with the links
 * of those paths joined. The fields that a request names narrow both the links that are followed
 * and those that are written.
 */
import type { Call } from './extension.ts';
import { unknownName, type Includes, type Query } from './query.ts';
import type { Reader } from './reader.ts';
import type { Kind, Link } from './schema.ts';
import { originFor } from './shop-address.ts';
import { pick, type Values } from './values.ts';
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

/** The records that an answer will hold. */
interface Found {
  /** The requested records, then the related ones, each with the links that any `include` path follows from it. */
  records: Map<string, { kind: Kind; row: Entry; lists: Set<string> }>;
  /** Ids already visited at each node of `include`: many paths lead to the same record. */
  walked: Map<Includes, Set<string>>;
}

/**
 * Calls for the same record join their `include` fields in one entry. A known key keeps its place
 * in the Map, so a requested record that turns up again as a related one stays among the first, as
 * `write` needs.
 */
function noteRecord({ records }: Found, kind: Kind, row: Entry, include: Includes): void {
  const key = `${kind.name} ${row.id}`;
  const record = records.get(key) ?? { kind, row, lists: new Set() };
  for (const field of include.keys()) record.lists.add(field);
  records.set(key, record);
}

/** Writes records as JSON:API, with what the request wants included. */
export class Writer {
  private readonly reader: Reader;
  private readonly call: Call;
  private readonly query: Query;
  private readonly origin: string;
  /**
   * Set by `write` for the document at hand and read by `related`.
   */
  private writesCart = false;

  constructor(reader: Reader, call: Call, query: Query) {
    this.reader = reader;
    this.call = call;
    this.query = query;
    this.origin = originFor(call.request);
  }

  one(kind: Kind, row: Entry): Document {
    const { fields } = this.query;
    const always = (fields && kind.rules.always) || [];
    // A copy, since links are added below and the query's own map must stay as it is.
    const include = new Map(this.query.include);
    for (const field of always)
      if (this.reader.schema.linksFrom(kind).has(field) && !include.has(field)) include.set(field, new Map());
    const { data, ...rest } = this.write(kind, [row], include, fields && new Set([...fields, ...always]));
    Object.assign(data[0]!.attributes, this.loginsOf(kind, row));
    return { data: data[0]!, ...rest };
  }

  /**
   * Only a superuser gets these. If the request names fields, a login field must be among them;
   * `always` does not count here.
   */
  private loginsOf(kind: Kind, row: Entry): Values {
    const fields = this.fieldsOf(kind, row, this.query.fields);
    const logins = (kind.rights.logins ?? []).filter((field) => !fields || fields.has(field));
    return this.call.superuser ? pick(row, logins) : {};
  }

  list(kind: Kind, rows: Entry[]): Document {
    return this.write(kind, rows, this.query.include, this.query.fields);
  }

  private write(kind: Kind, rows: Entry[], include: Includes, wanted?: Set<string>) {
    this.checkIncludes(kind, include);
    this.writesCart = kind.name === 'CartItem';
    const found: Found = { records: new Map(), walked: new Map() };
    // The requested rows are noted before the search for related ones, since the split below goes
    // by position: with 2 rows and 5 records found, the first 2 become `data` and the other 3
    // `included`. The rows must therefore have distinct ids.
    for (const row of rows) noteRecord(found, kind, row, include);
    for (const row of rows) this.findRelated(kind, row, include, wanted, found);
    const [data, included]: [Resource[], Resource[]] = [[], []];
    for (const { kind, row, lists } of found.records.values()) {
      if (data.length < rows.length) data.push(this.resource(kind, row, lists, wanted));
      else included.push(this.resource(kind, row, lists));
    }
    // An `include` that finds nothing still gives an empty list; without `include` the member is
    // absent.
    return { data, ...(include.size && { included }) };
  }

  private findRelated(
    kind: Kind,
    row: Entry,
    include: Includes,
    wanted: Set<string> | undefined,
    found: Found,
  ): void {
    const fields = this.fieldsOf(kind, row, wanted);
    for (const [field, next] of include) {
      // `resource` would not write this link either, so its records are not gathered.
      if (fields && !fields.has(field)) continue;
      const link = this.reader.schema.linksFrom(kind).get(field)!;
      // Kept for each node, since a record met again at another node has other links to follow
      // from there.
      const walked = found.walked.get(next) ?? new Set();
      found.walked.set(next, walked);
      for (const other of this.related(row, field, link)) {
        if (walked.has(other.id)) continue;
        walked.add(other.id);
        noteRecord(found, link.to, other, next);
        // `wanted` applies to the requested records; related ones are limited by `fieldsOf` alone.
        this.findRelated(link.to, other, next, undefined, found);
      }
    }
  }

  private resource(kind: Kind, row: Entry, lists: Set<string>, wanted?: Set<string>): Resource {
    const fields = this.fieldsOf(kind, row, wanted);
    const links = this.reader.schema.linksFrom(kind);
    const attributes = this.reader.attributes(kind, row, fields);
    for (const field of Object.keys(attributes))
      attributes[field] = withOrigin(attributes[field], this.origin);
    const relationships: Resource['relationships'] = {};
    for (const [field, link] of links) {
      // To-many links are sent only on request: the app would store an empty list as complete.
      const asked = fields ? fields.has(field) : !link.many || lists.has(field);
      if (asked && !this.reader.hides(kind, field))
        relationships[field] = { data: this.identifiers(row, field, link) };
    }
    return { ...identifier(kind, row), attributes, relationships };
  }

  /**
   * A choice for the subtype wins over one for the kind, and that over `wanted`. Undefined means
   * no limit.
   */
  private fieldsOf(kind: Kind, row: Entry, wanted?: Set<string>): Set<string> | undefined {
    return this.query.fieldsOf.get(row.subtype ?? kind.name) ?? this.query.fieldsOf.get(kind.name) ?? wanted;
  }

  /**
   * Lists go through `related`, so that the ids here match the records gathered for `included`. A
   * single link whose record is not found gives null.
   */
  private identifiers(row: Entry, field: string, link: Link): Identifier | Identifier[] | null {
    if (link.many) return this.related(row, field, link).map((other) => identifier(link.to, other));
    const other = this.call.world.get(link.to.name, row[field]);
    return other ? identifier(link.to, other) : null;
  }

  /** With a cart's lines comes only the chosen store's stock: a chain of forty stores has forty for each product. */
  private related(row: Entry, field: string, link: Link): readonly Entry[] {
    const rows = this.reader.related(row, field, link);
    const { warehouse } = this.call;
    if (!this.writesCart || !warehouse || link.to.name !== 'Inventory') return rows;
    return rows.filter((stock) => stock.warehouse === warehouse.id);
  }

  /**
   * Runs before the gathering, so a wrong name fails even for an empty list, and `findRelated` can
   * rely on the link being there. A hidden link gives the same error as an unknown one.
   */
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
  // Matches at the start of the text or after a quote, which `$1` puts back. Thus `/media/a.png`
  // and `src="/media/a.png"` get the origin, while an address that already has a host before
  // `/media/` stays as it is.
  return value.replace(/(^|["'])\/media\//g, `$1${origin}/media/`);
}

const identifier = (kind: Kind, row: Entry): Identifier => ({ type: row.subtype ?? kind.name, id: row.id });
