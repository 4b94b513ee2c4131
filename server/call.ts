import type { Call, ListOptions, Values } from './extension.ts';
import { finding, matching } from './filter.ts';
import { invalidPage, readQuery } from './query.ts';
import { Reader } from './reader.ts';
import { forbidden, notFound, signInFirst } from './refusal.ts';
import { Rights } from './rights.ts';
import { readDocument, Saves } from './saves.ts';
import type { Kind, Schema } from './schema.ts';
import { idsIn } from './values.ts';
import { isOpen, type Session } from './tokens.ts';
import type { TypeName } from './types/index.ts';
import type { Entry, World } from './world.ts';
import { Writer, type Document } from './writer.ts';

export interface CallInput {
  schema: Schema;
  world: World;
  request: Request;
  body?: unknown;
  params?: Record<string, string>;
  session?: Session;
}

/** One request to the engine. Plain records and actions are answered through the same operations. */
export class RequestCall implements Call {
  readonly world: World;
  readonly request: Request;
  readonly body: unknown;
  readonly params: Record<string, string>;
  readonly query: URLSearchParams;
  readonly session: Session | undefined;
  readonly user: Entry | undefined;
  readonly staff: boolean;
  readonly superuser: boolean;
  readonly warehouse: Entry | undefined;

  private readonly schema: Schema;
  private readonly rights: Rights;
  private readonly saves: Saves;
  private readonly reader: Reader;

  constructor({ schema, world, request, body, params = {}, session }: CallInput) {
    this.schema = schema;
    this.world = world;
    this.request = request;
    this.body = body;
    this.params = params;
    this.query = new URL(request.url).searchParams;
    const user = session && world.get('User', session.user_id);
    // Who is blocked is a visitor, also with a token that he was given before.
    const isIn = user && user['is_active'] !== false && isOpen(session, user);
    this.session = isIn ? session : undefined;
    this.user = isIn ? user : undefined;
    this.superuser = this.user?.['is_superuser'] === true;
    this.staff = this.superuser || isInStaffGroup(world, this.user);
    this.warehouse = world.get('Warehouse', request.headers.get('X-Warehouse'));
    this.rights = new Rights(schema);
    this.saves = new Saves(schema, this.rights);
    this.reader = new Reader(schema, this.rights, this);
  }

  needUser(): Entry {
    if (!this.user) throw signInFirst();
    return this.user;
  }

  needStaff(): void {
    this.needUser();
    if (!this.staff) throw forbidden();
  }

  find(type: TypeName, id: unknown): Entry {
    const kind = this.schema.kind(type);
    this.rights.need('read', kind, this);
    const row = this.world.get(type, id);
    if (!row) throw notFound();
    this.rights.needFor('read', kind, row, this);
    return row;
  }

  sent(type: TypeName): Values {
    return readDocument(this.body, this.schema.kind(type), this.schema);
  }

  save(type: TypeName, values: Values, id?: string): Entry {
    return this.saves.save(this.schema.kind(type), values, id ? this.find(type, id) : undefined, this);
  }

  remove(type: TypeName, id: string): void {
    this.saves.remove(this.schema.kind(type), this.find(type, id), this);
  }

  one(type: TypeName, row: Entry, status = 200): Response {
    const writer = new Writer(this.reader, this, readQuery(this.query));
    return answer(writer.one(this.schema.kind(type), row), status);
  }

  list(type: TypeName, { rows, filter }: ListOptions = {}): Response {
    const kind = this.schema.kind(type);
    const query = readQuery(this.query);
    this.rights.need('list', kind, this);

    const matches = matching(
      filter ? Object.entries(filter) : [...query.filters, ...this.bareFilters(kind)],
      kind,
      this.reader,
      this,
    );
    const holdsText = finding(query.search, kind, this.reader, this);
    const found = [...(rows ?? this.world.all(type))].filter(
      (row) =>
        matches(row) &&
        !kind.rules.unlisted?.(row) &&
        this.rights.allows('list', kind, row, this) &&
        holdsText(row),
    );
    this.reader.sort(kind, found, query.sort.length || rows ? query.sort : (kind.rules.order ?? []));

    const { number, size } = query.page;
    const pages = Math.max(1, Math.ceil(found.length / size));
    if (number > pages) throw invalidPage();
    const shown = found.slice((number - 1) * size, number * size);
    const meta = { pagination: { count: found.length, page: number, pages } };
    return answer({ ...new Writer(this.reader, this, query).list(kind, shown), meta }, 200);
  }

  plain(value: unknown, status = 200): Response {
    return Response.json(value, { status });
  }

  /** Some screens write a filter as a parameter of its own: `?slug=404`. */
  private bareFilters(kind: Kind): [string, string][] {
    return [...this.query].filter(
      ([name]) => !RESERVED.has(name) && !name.includes('[') && this.reader.knows(kind, name),
    );
  }
}

const RESERVED = new Set(['include', 'fields', 'sort', 'search', 'text', 'q']);

function answer(document: Document & { meta?: unknown }, status: number): Response {
  return Response.json(document, { status, headers: { 'Content-Type': 'application/vnd.api+json' } });
}

/** The groups of the staff stand in the shop's settings. */
function isInStaffGroup(world: World, user: Entry | undefined): boolean {
  const { collector_groups, packing_groups, delivery_groups, pickup_groups } = world.settings();
  const groups = [collector_groups, packing_groups, delivery_groups, pickup_groups];
  return idsIn(user?.['groups']).some((id) => groups.includes(id));
}
