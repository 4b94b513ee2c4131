import { signal, type WritableSignal } from '@angular/core';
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
}

/** What a save takes along, to tell afterwards what the app changed while it was on its way. */
export interface Sent {
  attributes: Attributes;
  links: ReadonlyMap<string, unknown>;
}

/**
 * The values of one record: what the server sent last, and over it what the app has read in another
 * form or written. One signal announces every change, so that a template follows the record.
 */
export class RecordState {
  private received: Attributes;
  private readonly current = new Map<string, unknown>();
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
      if (value !== undefined && !sameContent(value, this.received[name])) changes[name] = copyContent(value);
    }
    return changes;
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

  /** Takes the server's answer; what the app has changed since `sent` stays changed. */
  receive(attributes: Attributes, sent?: Sent): void {
    const expected = { ...this.received, ...sent?.attributes };
    const changedSince = new Set(
      [...this.current.keys()].filter((name) => !sameContent(this.wireValue(name), expected[name])),
    );
    this.received = { ...expected, ...attributes };
    for (const name of [...this.current.keys()]) {
      if (changedSince.has(name) || sameContent(this.wireValue(name), this.received[name])) continue;
      this.current.delete(name);
    }
    this.announce();
  }

  /** Takes fields that another copy of the record has read; they count as known to the server. */
  takeOver(other: RecordState, names: readonly string[]): void {
    for (const name of names) {
      const link = other.links.get(name);
      const held = this.links.get(name);
      if (link) {
        if (link.read !== 'identifier' || idOf(link) !== idOf(held))
          this.links.set(name, { ...link, read: link.read ?? 'records' });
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
    return this.links.get(name)?.value;
  }

  /** The link as it stands, without following it. */
  heldLink(name: string): unknown {
    return this.links.get(name)?.value;
  }

  setLink(name: string, value: unknown): void {
    const before = this.links.get(name);
    // A form writes back what it was filled with; that makes no known link of a mere reference.
    if (before && before.value === value) return;
    this.links.set(name, { value, read: before?.read === 'records' ? 'records' : undefined });
    this.announce();
  }

  /** Takes a link from an answer. Undefined unsets it. */
  receiveLink(name: string, value: unknown, read: Link['read'] = 'records'): void {
    if (value === undefined) this.links.delete(name);
    else this.links.set(name, { value, read });
  }

  /** What a save sends: changed attributes, and the links of which this record knows the records. */
  takeChanges(): Sent {
    const links = [...this.links].filter(
      ([, link]) => link.read !== 'identifier' && !isListOfNewcomers(link),
    );
    return {
      attributes: this.changes(),
      links: new Map(links.map(([name, { value }]) => [name, Array.isArray(value) ? [...value] : value])),
    };
  }

  linkChangedSince(sent: Sent, name: string): boolean {
    const link = this.links.get(name);
    if (!link || link.read === 'identifier') return false;
    const before = sent.links.get(name);
    if (!Array.isArray(link.value) || !Array.isArray(before)) return link.value !== before;
    return (
      link.value.length !== before.length || link.value.some((record, place) => record !== before[place])
    );
  }
}

const idOf = (link?: Link) => (link?.value as { id?: string } | null | undefined)?.id;

/** New records in a list that was never read: the server may hold others, so a save says nothing of it. */
function isListOfNewcomers({ value, read }: Link): boolean {
  return (
    !read && Array.isArray(value) && value.length > 0 && value.every((record: { id?: string }) => !record.id)
  );
}
