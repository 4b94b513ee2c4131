/*
 * Shows stored records as one caller may see them: related records, sorted lists and attributes.
 * `hides` judges a field by its name and `value` reads it; `attributes` and `knows` ask `hides`
 * first. Following a link leaves out records that the caller may not read.
 */
import type { Call } from './extension.ts';
import { order } from './filter.ts';
import { unknownName } from './query.ts';
import type { Rights } from './rights.ts';
import type { Kind, Link, Schema } from './schema.ts';
import type { Entry } from './world.ts';

/** Reads records as one caller may see them. */
export class Reader {
  readonly schema: Schema;
  private readonly rights: Rights;
  private readonly call: Call;

  constructor(schema: Schema, rights: Rights, call: Call) {
    this.schema = schema;
    this.rights = rights;
    this.call = call;
  }

  /** The records behind a link that exist and that the caller may read. */
  related(row: Entry, field: string, link: Link): readonly Entry[] {
    const { world } = this.call;
    // With `by`, the other records point back at this one. Otherwise the row holds one id, a list
    // or nothing, and ids without a record drop out: ['1', '9'] without a record 9 gives only
    // record 1.
    const rows = link.by
      ? this.inUsualOrder(link.to, world.rowsWith(link.to.name, link.by, row.id))
      : [row[field] ?? []].flat().flatMap((id) => world.get(link.to.name, id) ?? []);
    if (link.to.rights.read === 'anyone') return rows;
    return rows.filter((other) => this.rights.allows('read', link.to, other, this.call));
  }

  private inUsualOrder(kind: Kind, rows: readonly Entry[]): readonly Entry[] {
    const { order } = kind.rules;
    return order && rows.length > 1 ? this.sort(kind, [...rows], order) : rows;
  }

  /** Sorts records by these fields; "-" before a name reverses its order. */
  sort(kind: Kind, rows: Entry[], names: string[]): Entry[] {
    const keys = names.map((name) => {
      const field = name.replace(/^-/, '');
      // The usual order of a type may name a field that `knows` rejects, but only in that
      // direction: '-created' there does not admit 'created'.
      if (!this.knows(kind, field) && !kind.rules.order?.includes(name))
        throw unknownName('Campo de ordem', field);
      return { field, way: name.startsWith('-') ? -1 : 1 };
    });
    if (!keys.length) return rows;
    // Values are read once per row, not once per comparison, as computed fields run code.
    const values = new Map(rows.map((row) => [row, keys.map(({ field }) => this.value(kind, row, field))]));
    return rows.sort((one, other) => {
      for (const [at, { way }] of keys.entries()) {
        const difference = order(values.get(one)![at], values.get(other)![at]);
        if (difference) return difference * way;
      }
      return 0;
    });
  }

  /**
   * Does not ask `hides`; whoever shows the result must. `hasOwn` keeps inherited names such as
   * `constructor` from counting as fields.
   */
  value(kind: Kind, row: Entry, field: string): unknown {
    const computed = kind.rules.computed?.[field];
    if (computed) return computed(row, this.call);
    return Object.hasOwn(row, field) ? row[field] : undefined;
  }

  /** The attributes of a record that the caller may see: those named in `fields`, or all without it. */
  attributes(kind: Kind, row: Entry, fields?: Iterable<string>): Record<string, unknown> {
    const links = this.schema.linksFrom(kind);
    const attributes: Record<string, unknown> = {};
    for (const field of fields ?? [...Object.keys(row), ...Object.keys(kind.rules.computed ?? {})]) {
      if (field === 'id' || field === 'subtype' || links.has(field) || this.hides(kind, field)) continue;
      const value = this.value(kind, row, field);
      if (value !== undefined) attributes[field] = value;
    }
    return attributes;
  }

  /** Whether requests may filter and sort by this field. */
  knows(kind: Kind, field: string): boolean {
    if (this.hides(kind, field)) return false;
    if (field === 'id' || kind.rules.computed?.[field]) return true;
    const rows = this.call.world.all(kind.name);
    // Without records there is nothing to tell the fields from, so a name that is not hidden
    // passes.
    return !rows.length || rows.some((row) => Object.hasOwn(row, field));
  }

  /**
   * `secret` and `logins` are hidden here from everybody, superusers included; only `staffOnly`
   * depends on the caller.
   */
  hides({ rules, rights }: Kind, field: string): boolean {
    const hidden = [rules.secret, rights.logins, this.call.staff ? [] : rights.staffOnly];
    return hidden.some((fields) => fields?.includes(field));
  }
}
