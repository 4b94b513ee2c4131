import { createHash } from 'node:crypto';
import type { Entry, Row } from './world.ts';

interface Group {
  rows: Set<Row>;
  /** The same as a list, made when it is asked for. Callers may go on with it while records come and go. */
  list?: readonly Entry[];
}

/** Finds the records of one type by a field, or by several together. A change costs the same however many there are. */
export class RowIndex {
  private readonly fields: readonly string[];
  private readonly groups = new Map<unknown, Group>();

  constructor(fields: readonly string[], rows: Iterable<Row>) {
    this.fields = fields;
    for (const row of rows) this.add(row);
  }

  dependsOn(fields: readonly string[]): boolean {
    return fields.some((field) => this.fields.includes(field));
  }

  add(row: Row): void {
    const key = this.keyOf(row);
    const group = this.groups.get(key) ?? { rows: new Set() };
    this.groups.set(key, group);
    group.rows.add(row);
    delete group.list;
  }

  remove(row: Row): void {
    const key = this.keyOf(row);
    const group = this.groups.get(key);
    if (!group) return;
    group.rows.delete(row);
    delete group.list;
    if (!group.rows.size) this.groups.delete(key);
  }

  /** The records that hold the same as `values` in the index's fields. */
  find(values: Record<string, unknown>): readonly Entry[] {
    const group = this.groups.get(this.keyOf(values));
    return group ? (group.list ??= [...group.rows]) : [];
  }

  /** E-mails are compared without capitals, and several fields by content, where all empty values are equal. */
  private keyOf(values: Record<string, unknown>): unknown {
    const [field, ...more] = this.fields;
    if (field === 'email') return String(values.email ?? '').toLowerCase();
    if (!more.length) return values[field!];
    const content = JSON.stringify(this.fields.map((name) => values[name] || null));
    return createHash('sha1').update(content).digest('base64');
  }
}
