import type { Call, Right, TypeRules } from './extension.ts';
import { forbidden, notFound, signInFirst } from './refusal.ts';
import type { Kind, Schema } from './schema.ts';
import type { Entry } from './world.ts';

type Deed = keyof NonNullable<TypeRules['rights']>;

/** Decides who may do what with which record. */
export class Rights {
  private readonly schema: Schema;

  constructor(schema: Schema) {
    this.schema = schema;
  }

  allows(deed: Deed, kind: Kind, row: Entry, call: Call): boolean {
    const right = rightTo(deed, kind);
    if (right === 'anyone') return true;
    if (typeof right === 'function') return right(row, call);
    if (!call.user) return false;
    switch (right) {
      case 'signed in':
        return true;
      case 'owner':
        return this.ownerOf(kind, row, call) === call.user.id;
      case 'owner or staff':
        return call.staff || this.ownerOf(kind, row, call) === call.user.id;
      case 'staff':
        return call.staff;
      case 'superuser':
        return call.superuser;
      case 'nobody':
        return false;
    }
  }

  /** Refuses a caller who can never do it, whatever the record. */
  need(deed: Deed, kind: Kind, call: Call): void {
    const right = rightTo(deed, kind);
    if (right === 'anyone' || typeof right === 'function') return;
    if (!call.user) throw signInFirst();
    const never =
      right === 'nobody' || (right === 'staff' && !call.staff) || (right === 'superuser' && !call.superuser);
    if (never) throw forbidden();
  }

  /** Refuses unless the caller may do it with this record; one that he may not even read "is not there". */
  needFor(deed: Deed, kind: Kind, row: Entry, call: Call): void {
    this.need(deed, kind, call);
    if (this.allows(deed, kind, row, call)) return;
    if (!call.user) throw signInFirst();
    throw deed === 'read' || !this.allows('read', kind, row, call) ? notFound() : forbidden();
  }

  private ownerOf(kind: Kind, row: Entry, call: Call): unknown {
    const path = kind.rules.owner?.split('.') ?? [];
    let at: { kind: Kind; row: Entry | undefined } = { kind, row };
    for (const field of path.slice(0, -1)) {
      const link = this.schema.linksFrom(at.kind).get(field);
      if (!link) throw new Error(`${kind.name}: "${kind.rules.owner}" is no path of links`);
      at = { kind: link.to, row: call.world.get(link.to.name, at.row?.[field]) };
    }
    return at.row?.[path.at(-1)!];
  }
}

/** Where nothing else is said, staff looks and superusers write: prices, vouchers and settings are theirs. */
const rightTo = (deed: Deed, kind: Kind): Right =>
  kind.rules.rights?.[deed] ?? (deed === 'list' || deed === 'read' ? 'staff' : 'superuser');

/** Fields that a caller neither sees nor writes. */
export const closedTo = ({ staff, superuser }: Call, rules: TypeRules): string[] => [
  ...((!staff && rules.staffOnly) || []),
  ...((!superuser && rules.superuserOnly) || []),
];
