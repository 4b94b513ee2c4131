/*
 * Decides whether a caller may use a type, a record or an action, and throws a refusal otherwise.
 * `needFor` runs the coarse check of `need` before it tests the actual record with `allows`, while
 * `needAction` uses `need` where a route has no group of its own. The schema supplies the links
 * that lead to a record's owner.
 */
import type { Call } from './extension.ts';
import { forbidden, notFound, signInFirst } from './refusal.ts';
import { ACTIONS, type Right, type Role, type Who } from './rights-table.ts';
import type { Kind, Schema } from './schema.ts';
import type { Entry } from './world.ts';

/** Checks callers against `rights-table.ts`. */
export class Rights {
  private readonly schema: Schema;

  constructor(schema: Schema) {
    this.schema = schema;
  }

  allows(right: Right, kind: Kind, row: Entry, call: Call): boolean {
    const callers = callersFor(right, kind);
    if (callers.includes('anyone')) return true;
    const owner = this.ownerOf(kind, row, call);
    const isOwn = !!call.user && owner === call.user.id;
    return callers.some((who) => (typeof who === 'function' ? who(row, owner) : hasRole(who, call, isOwn)));
  }

  /** Refuses callers who may not do this with any record of the type. */
  need(right: Right, kind: Kind, call: Call): void {
    // With no record at hand, function rules and ownership by a signed-in user count as possible,
    // so passing here doesn't settle a particular record.
    const could = (who: Who) => typeof who === 'function' || hasRole(who, call, !!call.user);
    if (!callersFor(right, kind).some(could)) throw refusalFor(call);
  }

  /**
   * Refuses callers who may not do this with this record: visitors with 401, users with 403, or with 404 if they may
   * not even read it.
   */
  needFor(right: Right, kind: Kind, row: Entry, call: Call): void {
    this.need(right, kind, call);
    if (this.allows(right, kind, row, call)) return;
    if (!call.user) throw signInFirst();
    throw right === 'read' || !this.allows('read', kind, row, call) ? notFound() : forbidden();
  }

  /** Refuses callers who may not call an action. `route` is its method and path. */
  needAction(route: string, call: Call): void {
    const [method, path] = route.split(' ') as [string, string];
    const group = ACTIONS[route];
    const kind = this.schema.above(path);
    // A route without its own group takes the right its method stands for on the nearest type
    // above; without such a type it needs a superuser.
    if (!group && kind) this.need(METHODS[method]!, kind, call);
    else if (!call.groups.has(group ?? 'superuser')) throw refusalFor(call);
  }

  /**
   * For an owner path `a.b`, follows link `a` and reads `b` from that record. A missing record on
   * the way gives undefined, which matches no user.
   */
  private ownerOf(kind: Kind, row: Entry, call: Call): unknown {
    const path = kind.rights.owner?.split('.') ?? [];
    let at: { kind: Kind; row: Entry | undefined } = { kind, row };
    for (const field of path.slice(0, -1)) {
      const link = this.schema.linksFrom(at.kind).get(field);
      if (!link) throw new Error(`${kind.name}: "${kind.rights.owner}" is no path of links`);
      at = { kind: link.to, row: call.world.get(link.to.name, at.row?.[field]) };
    }
    return at.row?.[path.at(-1)!];
  }
}

const METHODS: Record<string, Right> = { GET: 'read', POST: 'create', PATCH: 'change', DELETE: 'remove' };

function callersFor(right: Right, { info, rights }: Kind): readonly Who[] {
  const isWrite = right !== 'list' && right !== 'read';
  // Writes to read-only types fail even for superusers; other rights left unset fall to
  // superusers.
  return info.isReadOnly && isWrite ? ['nobody'] : [rights[right] ?? 'superuser'].flat();
}

function hasRole(who: Role, { groups }: Call, isOwn: boolean): boolean {
  if (who === 'owner') return isOwn;
  if (who === 'its driver') return groups.has('driver') && (isOwn || groups.has('superuser'));
  // `need` has no shortcut for 'anyone', so there the caller's groups must contain it.
  return who !== 'nobody' && groups.has(who);
}

const refusalFor = ({ user }: Call) => (user ? forbidden() : signInFirst());
