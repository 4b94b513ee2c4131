import { RowIndex } from './row-index.ts';
import type { StoreSettings } from './seed/settings.ts';
import { Shares } from './shares.ts';
import type { LinkName, TypeName } from './types/index.ts';

/**
 * One stored record. Attributes stand by name; a to-one link holds the other record's id or null,
 * a to-many link a list of ids. `subtype` is set only where a table mixes kinds of one record
 * (a payment method that is a `PaymentPix`).
 */
export interface Row {
  id: string;
  subtype?: string;
  [field: string]: unknown;
}

/** Tells a repeated POST from a new record: browsers resend a request on their own when its answer is lost. */
export interface RepeatRule {
  /** Fields that are equal in the existing record and in the repeated request. */
  by: readonly [string, ...string[]];
  /** While this field is empty, every POST makes a new record. */
  named?: string;
  /** Milliseconds: older records are not compared. */
  within?: number;
}

/** How the API shows one type of record. `Name` is the union of the types that its links may lead to. */
export interface TypeInfo<Name = string> {
  /** Path below `/api/`. */
  endpoint: string;
  /** The type name in requests that save, where it differs from the one in answers. */
  ownType?: string;
  /** Written by the server alone. */
  isReadOnly?: boolean;
  /** Fields for notes and messages, which may be longer than other texts. */
  notes?: readonly string[];
  /** Fields that hold an object or a list. In the others, customers and staff can store only single values. */
  objects?: readonly string[];
  /** How to recognise a repeated POST. Without this rule, every POST makes a new record. */
  same?: RepeatRule;
  /** To-one links: field name to type. */
  one?: Record<string, Name>;
  /** To-many links that the record holds itself, as a list of ids. */
  many?: Record<string, Name>;
  /** To-many links found from the other side: the records of `type` whose to-one field `by` holds this record's id. */
  owned?: Record<string, { type: Name; by: string }>;
}

/** Every record of one copy of the shop, by type and then by id. */
export type Tables = Map<TypeName, Map<string, Row>>;

/** The contents of a seed file: records by type. The API lists them in this order unless the type has an `order`. */
export type Seed = Partial<Record<TypeName, Row[]>>;

/** A record, read-only. Changes go through `World.change`, which keeps the indexes correct. */
export type Entry = Readonly<Row>;

/** Fields that `World.with` finds records by: the to-one links of a type and these others. */
type LookUp<T extends TypeName> =
  | LinkName<T>
  | 'cart'
  | 'email'
  | 'file_url'
  | 'is_active'
  | 'method_type'
  | 'sku'
  | 'slug'
  | 'token'
  | 'username';

/**
 * One copy of the shop's data. Tables are copied from the seed when they are first touched, so a new
 * copy costs next to nothing; for the same reason values inside a record (lists, objects) are frozen
 * and shared: replace them, never write into them.
 */
export class World {
  private readonly seed: Tables;
  private readonly tables: Tables = new Map();
  /** By type, then by the names of their fields. */
  private readonly indexes = new Map<TypeName, Map<string, RowIndex>>();
  private readonly timers = new Map<Entry, NodeJS.Timeout>();
  private lastId = 100_000;
  private readonly states = new Map<string, unknown>();
  /** The memory that records and files of visitors and customers take in this copy. */
  readonly shares = new Shares();

  constructor(seed: Tables) {
    this.seed = seed;
  }

  get(type: TypeName, id: unknown): Entry | undefined {
    return this.table(type).get(String(id));
  }

  /** Every record of a type, in the order in which they were added. */
  all(type: TypeName): Entry[] {
    return [...this.table(type).values()];
  }

  /** The records whose `field` is `value`, found by an index: `with('CartItem', 'cart', cart.id)`. */
  with<T extends TypeName>(type: T, field: LookUp<T>, value: unknown): readonly Entry[] {
    return this.rowsWith(type, field, value);
  }

  /** Like `with`, for types and fields that are known only at run time. */
  rowsWith(type: TypeName, field: string, value: unknown): readonly Entry[] {
    return this.alike(type, [field], { [field]: value });
  }

  /** The records that hold the same as `values` in all of these fields. */
  alike(type: TypeName, fields: readonly string[], values: Record<string, unknown>): readonly Entry[] {
    const indexes = this.indexes.get(type) ?? new Map<string, RowIndex>();
    this.indexes.set(type, indexes);
    const name = fields.join();
    let index = indexes.get(name);
    if (!index) indexes.set(name, (index = new RowIndex(fields, this.table(type).values())));
    return index.find(values);
  }

  /** Adds a record, with a new id unless `values` has one. Skips rights and hooks; `Call.save` runs them. */
  add(type: TypeName, values: Record<string, unknown>): Entry {
    const row = { ...values, id: values.id ? String(values.id) : String(++this.lastId) };
    this.forget(type, this.table(type).get(row.id));
    this.table(type).set(row.id, row);
    for (const index of this.indexesOf(type)) index.add(row);
    return row;
  }

  /** Changes the record in place, so that every reference to it sees the new values. Skips rights and hooks. */
  change(type: TypeName, id: string, values: Record<string, unknown>): Entry {
    const row = this.table(type).get(id);
    if (!row) throw new Error(`${type} ${id} is not there to be changed`);
    const changed = Object.keys(values).filter((field) => row[field] !== values[field]);
    const indexes = this.indexesOf(type).filter((index) => index.dependsOn(changed));
    for (const index of indexes) index.remove(row);
    for (const field of changed) row[field] = values[field];
    for (const index of indexes) index.add(row);
    this.shares.use(row);
    return row;
  }

  remove(type: TypeName, id: string): void {
    this.forget(type, this.table(type).get(id));
    this.table(type).delete(id);
  }

  /** Does something to a record after a time, once, unless the record is deleted or gets another time before. */
  after(milliseconds: number, row: Entry, act: () => void): void {
    this.endTimer(row);
    const timer = setTimeout(() => {
      this.timers.delete(row);
      act();
    }, milliseconds);
    this.timers.set(row, timer.unref());
  }

  /** The shop's settings for its stores and its staff. */
  settings(): Partial<StoreSettings> {
    return this.get('CoreConfig', 'store_manager_config')?.value ?? {};
  }

  /** Data of this copy that is no record, such as unfinished uploads. `make` creates it on first use. */
  state<T>(name: string, make: () => T): T {
    if (!this.states.has(name)) this.states.set(name, make());
    return this.states.get(name) as T;
  }

  private table(type: TypeName): Map<string, Row> {
    let table = this.tables.get(type);
    if (!table) {
      table = new Map();
      for (const [id, row] of this.seed.get(type) ?? []) table.set(id, { ...row });
      this.tables.set(type, table);
    }
    return table;
  }

  private indexesOf(type: TypeName): RowIndex[] {
    return [...(this.indexes.get(type)?.values() ?? [])];
  }

  private forget(type: TypeName, row: Row | undefined): void {
    if (!row) return;
    for (const index of this.indexesOf(type)) index.remove(row);
    this.shares.free(row);
    this.endTimer(row);
  }

  private endTimer(row: Entry): void {
    clearTimeout(this.timers.get(row));
    this.timers.delete(row);
  }
}
