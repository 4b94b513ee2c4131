import type { Call } from './extension.ts';
import { invalid, throttled } from './refusal.ts';
import type { Rights } from './rights.ts';
import type { Kind, Schema } from './schema.ts';
import { LARGEST_RECORD } from './shares.ts';
import { idsIn, isObject, pick, refuseLong, refuseObjects, sizeOf, type Values } from './values.ts';
import type { TypeName } from './types/index.ts';
import type { Entry, World } from './world.ts';

/** Attributes and links of a JSON:API document, links as ids. Leaves out links that the other records store. */
export function readDocument(body: unknown, kind: Kind, schema: Schema): Values {
  const data = isObject(body) && body.data;
  if (!isObject(data)) throw invalid('O corpo precisa ser um documento JSON:API com "data".');
  if (!kind.names.has(String(data.type)))
    throw invalid(`Tipo "${data.type}" recebido onde "${kind.info.ownType ?? kind.name}" é esperado.`);
  const { attributes = {}, relationships = {} } = data;
  if (!isObject(attributes) || !isObject(relationships))
    throw invalid('"attributes" e "relationships" precisam ser objetos.');

  const links = schema.linksFrom(kind);
  const values: Values = {};
  for (const [field, value] of Object.entries(attributes)) {
    if (FIELD.test(field) && field !== 'id' && field !== 'subtype' && !links.has(field))
      values[field] = value;
  }
  for (const [field, relationship] of Object.entries(relationships)) {
    const link = links.get(field);
    if (!link || link.by) continue;
    const linked = isObject(relationship) ? relationship.data : undefined;
    if (linked === undefined || Array.isArray(linked) !== link.many)
      throw invalid(`O relacionamento "${field}" não tem a forma esperada.`);
    values[field] = Array.isArray(linked)
      ? linked.map((one) => idOf(one, field, link.to))
      : linked && idOf(linked, field, link.to);
  }
  if (data.type !== kind.name && data.type !== kind.info.ownType) values.subtype = data.type;
  return values;
}

const FIELD = /^[a-z]\w*$/i;

function idOf(identifier: unknown, field: string, to: Kind): string {
  if (!isObject(identifier) || !identifier.id || !to.names.has(String(identifier.type)))
    throw invalid(`O relacionamento "${field}" espera registros do tipo "${to.name}".`);
  return String(identifier.id);
}

/** Empty lists for the to-many links that the form of a new record did not send. */
const emptyLists = ({ info }: Kind): Values =>
  Object.fromEntries(Object.keys(info.many ?? {}).map((field) => [field, []]));

function findRepeated({ name, info, rules }: Kind, values: Values, world: World): Entry | undefined {
  if (!info.same) return undefined;
  const { by, named, within = Infinity } = info.same;
  if (named && !values[named]) return undefined;
  const isOld = ({ created }: Entry) => Date.parse(String(created)) < Date.now() - within;
  return world.alike(name, by, values).find((row) => !isOld(row) && !rules.unlisted?.(row));
}

function refuseLarge({ rules }: Kind, values: Values): void {
  // Fields that only the server writes don't count: the sender can't make them large.
  for (const field of rules.fixed ?? []) delete values[field];
  if (sizeOf(values) > LARGEST_RECORD) throw invalid('O registro é grande demais.');
}

/** Creates and changes records under the rules of their types. */
export class Saves {
  private readonly schema: Schema;
  private readonly rights: Rights;

  constructor(schema: Schema, rights: Rights) {
    this.schema = schema;
    this.rights = rights;
  }

  private readonly isDisposable = (type: TypeName, row: Entry) =>
    !!this.schema.kind(type).rules.isDisposable?.(row);

  /** Changes `before`, which the caller must be allowed to change, or creates a record if it is undefined. */
  save(kind: Kind, sent: Values, before: Entry | undefined, call: Call): Entry {
    const right = before ? 'change' : 'create';
    if (!before) this.rights.need(right, kind, call);

    const values = this.writable(kind, sent, before);
    this.setOwner(kind, values, before, call);
    kind.rules.saving?.(values, before, call);
    // Limits texts from the request, not those that `saving` added. Superusers write long ones, such as CMS
    // pages.
    if (!call.superuser) {
      const written = pick(values, Object.keys(sent));
      refuseObjects(written, [...(kind.info.objects ?? []), ...this.schema.linksFrom(kind).keys()]);
      refuseLong(written, kind.info.notes);
    }
    this.checkLinks(kind, values, before, call);
    // Checked again with the new values: nobody may move a record into another customer's cart.
    this.rights.needFor(right, kind, { id: '', ...before, ...values }, call);

    const same = !before && findRepeated(kind, values, call.world);
    if (same) return same;

    if (!call.staff) refuseLarge(kind, { ...before, ...values });
    this.needRoom(call);
    const now = new Date().toISOString();
    const earlier = before && { ...before };
    const row = before
      ? call.world.change(kind.name, before.id, { ...values, updated: now })
      : call.world.add(kind.name, { ...emptyLists(kind), ...values, created: now, updated: now });
    this.count(kind, row, call);
    kind.rules.saved?.(row, call, earlier);
    this.makeRoom(call);
    return row;
  }

  add(kind: Kind, values: Values, call: Call): Entry {
    const row = call.world.add(kind.name, values);
    this.count(kind, row, call);
    return row;
  }

  needRoom({ staff, sender, world }: Call): void {
    if (!staff && world.shares.isFull(sender) && !world.shares.surplus(this.isDisposable))
      throw throttled('Muitos registros vieram da sua rede. Tente de novo mais tarde.');
  }

  private count({ name, rules }: Kind, row: Entry, { staff, sender, world }: Call): void {
    const bytes = sizeOf(row) + (rules.fileSize?.(row) ?? 0);
    if (!staff) world.shares.count(row, bytes, sender, rules.isDisposable && name);
  }

  private makeRoom(call: Call): void {
    for (let old; (old = call.world.shares.surplus(this.isDisposable));) {
      const [type, row] = old;
      call.world.remove(type, row.id);
      this.schema.kind(type).rules.removed?.(row, call);
    }
  }

  remove(kind: Kind, row: Entry, call: Call): void {
    kind.rules.removing?.(row, call);
    call.world.remove(kind.name, row.id);
    kind.rules.removed?.(row, call);
  }

  private writable({ rules }: Kind, sent: Values, before: Entry | undefined): Values {
    const values = { ...sent };
    const counted = Object.keys(rules.computed ?? {});
    const closed = [...(rules.fixed ?? []), ...counted, 'created', 'updated'];
    for (const field of closed) delete values[field];
    if (before) delete values.subtype;
    return values;
  }

  /**
   * A new record belongs to its caller. Its owner changes only if they give it up, or if it has none and the caller
   * claims it. Superusers may choose the owner.
   */
  private setOwner({ rights }: Kind, values: Values, before: Entry | undefined, call: Call): void {
    const { owner } = rights;
    if (!owner || owner === 'id' || owner.includes('.') || !call.user) return;
    if (!before && (!call.superuser || !values[owner])) values[owner] = call.user.id;
    if (!before || call.superuser) return;
    const isClaimed = !before[owner] && values[owner] === call.user.id;
    const isReleased = rights.isReleasable && before[owner] === call.user.id && values[owner] === null;
    if (!isClaimed && !isReleased) delete values[owner];
  }

  private checkLinks(kind: Kind, values: Values, before: Entry | undefined, call: Call): void {
    for (const [field, link] of this.schema.linksFrom(kind)) {
      // The app sends unchanged links too, and the records behind them may have been deleted.
      const known = new Set([before?.[field]].flat());
      for (const id of idsIn(values[field])) {
        if (known.has(id)) continue;
        const other = call.world.get(link.to.name, id);
        if (!other || !this.rights.allows('read', link.to, other, call))
          throw invalid(`${link.to.name} "${id}" não existe (${field}).`);
      }
    }
  }
}
