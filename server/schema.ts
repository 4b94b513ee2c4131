import type { Extension, TypeRules } from './extension.ts';
import { RECORDS, type TypeRights } from './rights-table.ts';
import type { TypeName } from './types/index.ts';
import type { Tables, TypeInfo } from './world.ts';

/** One type of record with its fields, rules and rights. */
export interface Kind {
  name: TypeName;
  info: TypeInfo<TypeName>;
  rules: TypeRules;
  rights: TypeRights;
  /** Type names that a save may carry: the type's own and those of its subtypes. */
  names: Set<string>;
}

/** A link to other records: an id or a list of ids in this record, or this record's id in their field `by`. */
export interface Link {
  to: Kind;
  many: boolean;
  by?: string;
}

/** All types, found by name or by path. */
export class Schema {
  private readonly kinds = new Map<TypeName, Kind>();
  private readonly endpoints = new Map<string, Kind>();
  private readonly links = new Map<Kind, Map<string, Link>>();

  constructor(types: Record<TypeName, TypeInfo<TypeName>>, extensions: Extension[], seed: Tables) {
    for (const name of Object.keys(types) as TypeName[]) {
      const info = types[name];
      const names = new Set<string>([name, info.ownType ?? name]);
      for (const row of seed.get(name)?.values() ?? []) if (row.subtype) names.add(row.subtype);
      const rules = joinRules(
        name,
        extensions.flatMap((extension) => extension.types?.[name] ?? []),
      );
      const kind = { name, info, rules, rights: RECORDS[name] ?? {}, names };
      this.kinds.set(name, kind);
      this.endpoints.set(info.endpoint, kind);
    }
    for (const kind of this.kinds.values()) this.links.set(kind, this.linksOf(kind));
  }

  kind(name: TypeName): Kind {
    return this.kinds.get(name)!;
  }

  /** The type and id that a path below `/api/` names. */
  at(path: string): { kind: Kind; id?: string } | undefined {
    const whole = this.endpoints.get(path);
    if (whole) return { kind: whole };
    const cut = path.lastIndexOf('/');
    const kind = this.endpoints.get(path.slice(0, cut));
    const id = decode(path.slice(cut + 1));
    return kind && id ? { kind, id } : undefined;
  }

  /** The type at this path, or at the nearest one above it. */
  above(path: string): Kind | undefined {
    const cut = path.lastIndexOf('/');
    return this.endpoints.get(path) ?? (cut < 0 ? undefined : this.above(path.slice(0, cut)));
  }

  linksFrom(kind: Kind): Map<string, Link> {
    return this.links.get(kind)!;
  }

  private linksOf({ info }: Kind): Map<string, Link> {
    const links = new Map<string, Link>();
    for (const [field, type] of Object.entries(info.one ?? {}))
      links.set(field, { to: this.kind(type), many: false });
    for (const [field, type] of Object.entries(info.many ?? {}))
      links.set(field, { to: this.kind(type), many: true });
    for (const [field, { type, by }] of Object.entries(info.owned ?? {}))
      links.set(field, { to: this.kind(type), many: true, by });
    return links;
  }
}

const JOINED = ['computed', 'filters'] as const;
const LISTS = ['secret', 'fixed', 'always'] as const;
const HOOKS = ['unlisted', 'isDisposable', 'fileSize', 'saving', 'saved', 'removing', 'removed'] as const;

function joinRules(type: string, parts: TypeRules[]): TypeRules {
  const joined: TypeRules = {};
  for (const part of parts) {
    if (part.order) joined.order = part.order;
    // Without a prototype: requests name the keys to look up, and "constructor" must not be found.
    for (const member of JOINED) Object.assign((joined[member] ??= Object.create(null)), part[member]);
    for (const member of LISTS) joined[member] = [...(joined[member] ?? []), ...(part[member] ?? [])];
    for (const hook of HOOKS) {
      if (!part[hook]) continue;
      if (joined[hook]) throw new Error(`Two extensions set "${hook}" of ${type}`);
      Object.assign(joined, { [hook]: part[hook] });
    }
  }
  return joined;
}

function decode(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}
