import { signal, type WritableSignal } from '@angular/core';
import type { AbstractModel } from '../models/abstract.model';
import type { Converter } from './converters';
import { copyContent, sameContent } from './content';

/** Where a record keeps its state: a symbol, since the server may name an attribute anything. */
export const RECORD_STATE = Symbol('record state');

export interface HasRecordState {
  readonly [RECORD_STATE]: RecordState;
}

export type Attributes = Record<string, unknown>;

/** A link as the record holds it. */
interface Link {
  value: unknown;
  /** How an answer told of it: with the records, or by an identifier that a save must not send back. */
  read?: 'records' | 'identifier';
  /** What stood here when the server was last heard, once the app may have changed it; null for no link. */
  before?: Link | null;
}

/** What a save takes along, to tell afterwards what the app changed while it was on its way. */
export interface Sent {
  attributes: Attributes;
  links: Map<string, unknown>;
  /** Members of lists that the server could not know yet. */
  newcomers: ReadonlySet<unknown>;
  /** A later save was answered first. */
  isOvertaken?: boolean;
}

/**
 * The values of one record: what the server sent last, and over it what the app has read in another
 * form or written. One signal announces every change, so that a template follows the record.
 */
export class RecordState {
  private received: Attributes;
  private readonly current = new Map<string, unknown>();
  /** What a new record was created with; none once the server has answered for it. */
  private start?: ReadonlyMap<string, unknown>;
  /** The saves on their way, in the order of sending. */
  private underWay?: Set<Sent>;
  private readonly links = new Map<string, Link>();
  private version?: WritableSignal<number>;

  constructor(
    private readonly converters: Map<string, Converter | undefined>,
    private key?: string | null,
    received: Attributes = {},
  ) {
    this.received = received;
  }

  get id(): string | null | undefined {
    this.track();
    return this.key;
  }
  set id(id: string | null | undefined) {
    if (id === this.key) return;
    this.key = id;
    this.announce();
  }

  /** Makes a template that runs now follow this record. */
  track(): void {
    (this.version ??= signal(0))();
  }

  announce(): void {
    this.version?.update((version) => version + 1);
  }

  attribute(name: string): unknown {
    this.track();
    if (this.current.has(name)) return this.current.get(name);
    const received = this.received[name];
    if (received === null || received === undefined) return received;
    const converter = this.converters.get(name);
    // The app may change an object in place, so it gets its own.
    const value = converter ? converter.read(received) : copyContent(received);
    if (typeof value === 'object') this.current.set(name, value);
    return value;
  }

  setAttribute(name: string, value: unknown): void {
    const before = this.current.has(name) ? this.current.get(name) : this.received[name];
    this.current.set(name, value);
    if (!Object.is(before, value)) this.announce();
  }

  /** The declared attributes that differ from what the server knows, as they are sent. */
  changes(): Attributes {
    const changes: Attributes = {};
    for (const name of this.current.keys()) {
      if (!this.converters.has(name)) continue;
      const value = this.wireValue(name);
      if (value !== undefined && !this.isExpected(name, value)) changes[name] = copyContent(value);
    }
    return changes;
  }

  /** Whether the server holds this value, and will still hold it after the saves on their way. */
  private isExpected(name: string, value: unknown): boolean {
    for (const { attributes } of this.underWay ?? [])
      if (name in attributes && !sameContent(value, attributes[name])) return false;
    return sameContent(value, this.received[name]);
  }

  private wireValue(name: string): unknown {
    const value = this.current.has(name) ? this.current.get(name) : this.received[name];
    return this.converters.get(name)?.write(value, this.received[name]) ?? value;
  }

  /** Counts everything that stands now as known to the server. */
  settle(): void {
    if (this.current.size === 0) return;
    const settled = { ...this.received };
    for (const name of this.current.keys()) settled[name] = copyContent(this.wireValue(name));
    this.received = settled;
  }

  /** Counts these start values as changes, except where the class has put a value of its own. */
  markChanged(attributes: Attributes): void {
    for (const [name, value] of Object.entries(attributes)) {
      if (this.current.has(name)) continue;
      this.current.set(name, value);
      delete this.received[name];
    }
  }

  /** Makes what stands now the state that a new record returns to when its changes are discarded. */
  noteStart(): void {
    if (this.current.size) this.start = copyValues(this.current);
    for (const link of this.links.values()) link.before = undefined;
  }

  /** Takes back what the app has changed since the record was read, saved or created. */
  discardChanges(): void {
    this.current.clear();
    for (const [name, value] of copyValues(this.start)) this.current.set(name, value);
    for (const [name, { before }] of this.links) {
      if (before === undefined) continue;
      if (before) this.links.set(name, { value: this.knownMembers(before), read: before.read });
      else this.links.delete(name);
      // What was given up has no say against the answer to a save that is on its way.
      for (const { links } of this.underWay ?? [])
        if (links.has(name)) links.set(name, this.links.get(name)?.value);
    }
    this.announce();
  }

  /** A link without the new records in it, unless this record is as new as they are. */
  private knownMembers({ value }: Link): unknown {
    if (!Array.isArray(value) || !this.key) return value;
    return value.filter((record) => !isNewcomer(record));
  }

  /** Takes the server's answer; what the app has changed since `sent` stays changed. */
  receive(answered: Attributes, sent?: Sent): void {
    const attributes = sent?.isOvertaken ? {} : answered;
    const expected = { ...this.received, ...sent?.attributes };
    const changedSince = new Set(
      [...this.current.keys()].filter((name) => !sameContent(this.wireValue(name), expected[name])),
    );
    this.received = { ...expected, ...attributes };
    this.start = undefined;
    if (sent) this.settleSent(sent);
    for (const name of [...this.current.keys()]) {
      if (changedSince.has(name) || sameContent(this.wireValue(name), this.received[name])) continue;
      this.current.delete(name);
    }
    this.announce();
  }

  private settleSent(sent: Sent): void {
    if (!sent.isOvertaken) {
      for (const [name, value] of sent.links) {
        const link = this.links.get(name);
        if (link) link.before = { value, read: link.read };
      }
    }
    for (const older of this.underWay ?? []) {
      if (older === sent) break;
      // Its answer is out of date, and says nothing but that the server took what no later save has sent.
      const left = Object.entries(older.attributes).filter(([name]) => !(name in sent.attributes));
      older.attributes = Object.fromEntries(left);
      older.isOvertaken = true;
    }
  }

  /** Takes fields that another copy of the record has read; they count as known to the server. */
  takeOver(other: RecordState, names: readonly string[]): void {
    for (const name of names) {
      const link = other.links.get(name);
      const held = this.links.get(name);
      if (link) {
        if (link.read !== 'identifier' || idOf(link) !== idOf(held))
          this.links.set(name, { value: link.value, read: link.read ?? 'records' });
      } else if (held) {
        // A single link is missing because it is none; a list, because it was not read.
        if (!Array.isArray(held.value)) this.links.delete(name);
      } else if (other.attribute(name) !== undefined) {
        this.received = { ...this.received, [name]: copyContent(other.wireValue(name)) };
        this.current.delete(name);
      }
    }
    this.announce();
  }

  link(name: string): unknown {
    this.track();
    const link = this.links.get(name);
    // The app may change a list in place, so what it held is noted first.
    if (link && link.before === undefined && Array.isArray(link.value))
      link.before = { value: [...link.value], read: link.read };
    return link?.value;
  }

  /** The link as it stands, without following it. */
  heldLink(name: string): unknown {
    return this.links.get(name)?.value;
  }

  setLink(name: string, value: unknown): void {
    const before = this.links.get(name);
    // A form writes back what it was filled with; that makes no known link of a mere reference.
    if (before && before.value === value) return;
    const read = before?.read === 'records' ? 'records' : undefined;
    this.links.set(name, { value, read, before: replaced(before) });
    this.announce();
  }

  /** Takes a link from an answer. Undefined unsets it. */
  receiveLink(name: string, value: unknown, read: Link['read'] = 'records'): void {
    if (value === undefined) this.links.delete(name);
    else this.links.set(name, { value, read });
  }

  /** Takes a list from an answer. Members that the server did not know when it was asked stay. */
  receiveList(name: string, list: unknown[], sent?: Sent): void {
    const held = this.links.get(name)?.value;
    if (!Array.isArray(held)) return this.receiveLink(name, list);
    const newcomers = held.filter((record) => isNewcomer(record, sent) && !list.includes(record));
    this.receiveLink(name, [...list, ...newcomers]);
  }

  /** Puts a record into a list to which the server has just linked it. */
  joinList(name: string, record: unknown): void {
    const link = this.links.get(name);
    const add = (list: unknown) => [...((list as unknown[] | undefined) ?? []), record];
    if (!link) {
      // The server may hold others in a list that was never read, so a save must not replace it by this one.
      this.links.set(name, { value: [record], read: 'identifier' });
    } else if (!(link.value as unknown[] | undefined)?.includes(record)) {
      const before = link.before && { ...link.before, value: add(link.before.value) };
      this.links.set(name, { ...link, value: add(link.value), before });
    }
    this.announce();
  }

  /**
   * What a save sends: changed attributes, and the links of which this record knows the records. Throws
   * for a date that is none, which would reach the server as an empty one.
   */
  takeChanges(): Sent {
    const attributes = this.changes();
    for (const [name, value] of Object.entries(attributes))
      if (value instanceof Date && Number.isNaN(value.getTime()))
        throw new RangeError(`"${name}" holds no valid date`);
    const lists = [...this.links.values()].map(({ value }) => value).filter(Array.isArray);
    const links = [...this.links].filter(
      ([, link]) => link.read !== 'identifier' && !isListOfNewcomers(link),
    );
    return {
      attributes,
      links: new Map(links.map(([name, { value }]) => [name, Array.isArray(value) ? [...value] : value])),
      newcomers: new Set(lists.flat().filter((record) => isNewcomer(record))),
    };
  }

  /** Takes the changes for a save, which is on its way until `endSave`. */
  startSave(): Sent {
    const sent = this.takeChanges();
    (this.underWay ??= new Set()).add(sent);
    return sent;
  }

  endSave(sent: Sent): void {
    this.underWay?.delete(sent);
  }

  /**
   * Whether the app has put other records into a link than the server is known to hold or, where a save
   * was sent, than that save has told it.
   */
  hasOwnLink(name: string, sent?: Sent): boolean {
    const link = this.links.get(name);
    if (!link || link.read === 'identifier') return false;
    if (!sent && link.before === undefined) return false;
    const before = sent ? sent.links.get(name) : link.before?.value;
    if (!Array.isArray(link.value)) return link.value !== before;
    const known = link.value.filter((record) => !isNewcomer(record, sent));
    if (!Array.isArray(before)) return known.length > 0 || link.value.length === 0;
    return !sameMembers(
      known,
      before.filter((record) => !isNewcomer(record, sent)),
    );
  }

  /** The records behind all links. */
  relatedRecords(): AbstractModel[] {
    return [...this.links.values()].flatMap(({ value }) => (value ?? []) as AbstractModel | AbstractModel[]);
  }
}

const sameMembers = (one: unknown[], other: unknown[]) =>
  one.length === other.length && one.every((record, place) => record === other[place]);

/** Whether the server does not know the record, or did not when that save was sent. */
const isNewcomer = (record: unknown, sent?: Sent) =>
  !(record as { id?: string }).id || sent?.newcomers.has(record) === true;

function copyValues(values?: ReadonlyMap<string, unknown>): Map<string, unknown> {
  return new Map([...(values ?? [])].map(([name, value]) => [name, copyContent(value)]));
}

/** What the server was known to hold, when the app replaces a link. */
function replaced(link?: Link): Link | null {
  if (!link) return null;
  return link.before === undefined ? link : link.before;
}

const idOf = (link?: Link) => (link?.value as { id?: string } | null | undefined)?.id;

/** New records in a list that was never read: the server may hold others, so a save says nothing of it. */
function isListOfNewcomers({ value, read }: Link): boolean {
  return !read && Array.isArray(value) && value.length > 0 && value.every((record) => isNewcomer(record));
}
