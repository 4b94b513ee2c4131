/*
 * Settles who is calling and then serves that caller's reads, writes and answers. The constructor
 * checks the session against the user's record and derives the groups, which the rights checks
 * read from the call. Single records go through `find`, which both saving by id and removing use,
 * so the same checks guard them. Answers pass through the shared `Reader` and a `Writer` that
 * follows the request's query.
 */
import type { Call, ListOptions, Values } from './extension.ts';
import { finding, matching } from './filter.ts';
import { invalidPage, readQuery } from './query.ts';
import { Reader } from './reader.ts';
import { notFound, signInFirst } from './refusal.ts';
import { Rights } from './rights.ts';
import type { Right, Group } from './rights-table.ts';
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
  sender: string;
  params?: Record<string, string>;
  /**
   * Taken as a claim only: the constructor drops it unless its user exists, is active and the
   * session is still open.
   */
  session?: Session;
}

/** One request with its caller and their rights. Actions and plain records are answered through the same methods. */
export class RequestCall implements Call {
  readonly world: World;
  readonly request: Request;
  readonly sender: string;
  /**
   * The constructor leaves this undefined, so it has to be filled before `sent` reads it.
   */
  body: unknown;
  readonly params: Record<string, string>;
  readonly query: URLSearchParams;
  readonly session: Session | undefined;
  readonly user: Entry | undefined;
  readonly groups: ReadonlySet<Group>;
  readonly staff: boolean;
  readonly superuser: boolean;
  readonly warehouse: Entry | undefined;

  private readonly schema: Schema;
  private readonly rights: Rights;
  private readonly saves: Saves;
  private readonly reader: Reader;

  constructor({ schema, world, request, sender, params = {}, session }: CallInput) {
    this.schema = schema;
    this.world = world;
    this.request = request;
    this.sender = sender;
    this.params = params;
    this.query = new URL(request.url).searchParams;
    const user = session && world.get('User', session.user_id);
    // A blocked user counts as a visitor, even with a token from before the block.
    const isSignedIn = user && user.is_active !== false && isOpen(session, user);
    // Session and user are kept or dropped together, so neither is ever set without the other.
    this.session = isSignedIn ? session : undefined;
    this.user = isSignedIn ? user : undefined;
    this.groups = groupsOf(this.user, world);
    this.staff = this.groups.has('staff');
    this.superuser = this.groups.has('superuser');
    this.warehouse = world.get('Warehouse', request.headers.get('X-Warehouse'));
    this.rights = new Rights(schema);
    this.saves = new Saves(schema, this.rights);
    // Gets the call itself, so it is built last, when the user, groups and rights are in place.
    this.reader = new Reader(schema, this.rights, this);
  }

  needUser(): Entry {
    if (!this.user) throw signInFirst();
    return this.user;
  }

  needAction(route: string): void {
    this.rights.needAction(route, this);
  }

  find(type: TypeName, id: unknown, right: Right = 'read'): Entry {
    const kind = this.schema.kind(type);
    // The right to the type is checked before the lookup, so a caller without it gets the same
    // refusal whether or not the id exists. The second check below needs the record itself.
    this.rights.need(right, kind, this);
    const row = this.world.get(type, id);
    if (!row) throw notFound();
    this.rights.needFor(right, kind, row, this);
    return row;
  }

  sent(type: TypeName): Values {
    return readDocument(this.body, this.schema.kind(type), this.schema);
  }

  /**
   * With an id, `find` demands the right to change that record before anything is written. An
   * empty id counts as none and creates a record.
   */
  save(type: TypeName, values: Values, id?: string): Entry {
    return this.saves.save(
      this.schema.kind(type),
      values,
      id ? this.find(type, id, 'change') : undefined,
      this,
    );
  }

  add(type: TypeName, values: Values): Entry {
    return this.saves.add(this.schema.kind(type), values, this);
  }

  needRoom(): void {
    this.saves.needRoom(this);
  }

  remove(type: TypeName, id: string): void {
    this.saves.remove(this.schema.kind(type), this.find(type, id, 'remove'), this);
  }

  one(type: TypeName, row: Entry, status = 200): Response {
    this.world.shares.use(row);
    const writer = new Writer(this.reader, this, readQuery(this.query));
    return answer(writer.one(this.schema.kind(type), row), status);
  }

  list(type: TypeName, { rows, filter }: ListOptions = {}): Response {
    const kind = this.schema.kind(type);
    const query = readQuery(this.query);
    // Rows picked by an action need only the right to read, not the right to list the whole type.
    const right = rows ? 'read' : 'list';
    this.rights.need(right, kind, this);

    // A given `filter` replaces both the bracketed and the bare filters of the request, but its
    // search text still applies.
    const matches = matching(
      filter ? Object.entries(filter) : [...query.filters, ...this.bareFilters(kind)],
      kind,
      this.reader,
      this,
    );
    const holdsText = finding(query.search, kind, this.reader, this);
    // Given rows pass the same checks as the whole table. Records the caller may not see are
    // dropped before counting, so the pagination doesn't reveal them.
    const found = [...(rows ?? this.world.all(type))].filter(
      (row) =>
        matches(row) &&
        !kind.rules.unlisted?.(row) &&
        this.rights.allows(right, kind, row, this) &&
        holdsText(row),
    );
    // Given rows without a requested sort get the empty sort instead of the type's default, so
    // that their own order stands.
    this.reader.sort(kind, found, query.sort.length || rows ? query.sort : (kind.rules.order ?? []));

    const { number, size } = query.page;
    // 45 records at 20 a page make 3 pages, and page 3 shows the last 5. An empty list still has
    // one page, so page 1 is answered and page 2 refused.
    const pages = Math.max(1, Math.ceil(found.length / size));
    if (number > pages) throw invalidPage();
    const shown = found.slice((number - 1) * size, number * size);
    const meta = { pagination: { count: found.length, page: number, pages } };
    return answer({ ...new Writer(this.reader, this, query).list(kind, shown), meta }, 200);
  }

  plain(value: unknown, status = 200): Response {
    return Response.json(value, { status });
  }

  /** Some screens send a filter as a plain parameter: `?slug=404` for `?filter[slug]=404`. */
  private bareFilters(kind: Kind): [string, string][] {
    // Names that the type doesn't know are ignored, not refused.
    return [...this.query].filter(
      ([name]) => !RESERVED.has(name) && !name.includes('[') && this.reader.knows(kind, name),
    );
  }
}

/**
 * These are never read as bare filters, even where a type has a field of the same name.
 */
const RESERVED = new Set(['include', 'fields', 'sort', 'search', 'text', 'q']);

function answer(document: Document & { meta?: unknown }, status: number): Response {
  return Response.json(document, { status, headers: { 'Content-Type': 'application/vnd.api+json' } });
}

/** Staff groups, each with the setting that holds the id of its user group. */
const STAFF_GROUPS = [
  ['collector', 'collector_groups'],
  ['packer', 'packing_groups'],
  ['driver', 'delivery_groups'],
  ['counter', 'pickup_groups'],
] as const;

/**
 * A staff user whose only listed group is the one in `packing_groups` gets 'anyone', 'signed in',
 * 'packer' and 'staff'. `is_staff` alone doesn't give 'staff'; a superuser gets all the staff
 * groups even without it.
 */
function groupsOf(user: Entry | undefined, world: World): Set<Group> {
  const groups = new Set<Group>(['anyone']);
  if (!user) return groups;
  groups.add('signed in');
  const isSuperuser = user.is_superuser === true;
  const settings = world.settings();
  // Somebody who leaves the staff may still be listed in a group.
  const own = user.is_staff === true ? idsIn(user.groups) : [];
  for (const [group, setting] of STAFF_GROUPS)
    if (isSuperuser || own.some((id) => id === settings[setting])) groups.add(group).add('staff');
  return isSuperuser ? groups.add('superuser') : groups;
}
