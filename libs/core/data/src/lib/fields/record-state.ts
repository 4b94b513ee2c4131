import { signal, type WritableSignal } from '@angular/core';
import type { ModelClass } from '../models/abstract.model';
import { serverTime } from '../server-clock';
import { followZone, type Converter } from './converters';
import { copyContent, sameContent } from './content';
import { RecordLinks, type SentLinks } from './record-links';

/** Where a record keeps its state: a symbol, since the server may name an attribute anything. */
export const RECORD_STATE = Symbol('record state');

export interface HasRecordState {
  readonly [RECORD_STATE]: RecordState;
}

export type Attributes = Record<string, unknown>;

/** The data that a save has sent, kept to tell afterwards what the app has changed during the request. */
export interface Sent extends SentLinks {
  attributes: Attributes;
  /** A later save was answered first, so the values in this save's answer are out of date. */
  isOvertaken?: boolean;
  /** The server's time at the start of the save. */
  begun: Date;
}

/**
 * The values of one record: `received` from the server, and over them the `current` ones that the app has
 * converted or written. One signal announces every change, so that a template follows the record.
 */
export class RecordState {
  readonly links = new RecordLinks();
  private received: Attributes;
  private readonly current = new Map<string, unknown>();
  /** The values that a new record was created with; undefined after the first answer from the server. */
  private start?: ReadonlyMap<string, unknown>;
  /** The saves on their way, in the order of sending. */
  private underWay?: Set<Sent>;
  private version?: WritableSignal<number>;
  /** Attributes sent by a save without a clear answer: the server may have the old value or the new one. */
  private readonly doubtful = new Set<string>();
  /** The contents of those saves of a new record that got no clear answer; see `findLost`. */
  lost?: Sent[];
  /** Whether the record was looked up since its last save. */
  isSought = false;
  /** The class of the record's own type, where it was read through a related one. */
  ownClass?: ModelClass;

  constructor(
    public converters: ReadonlyMap<string, Converter | undefined>,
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

  /** Reads the record's signal: a template or `computed` that runs now follows the record. */
  track(): void {
    (this.version ??= signal(0))();
  }

  announce(): void {
    this.version?.update((version) => version + 1);
  }

  attribute(name: string): unknown {
    this.track();
    if (this.current.has(name)) return this.held(name);
    const received = this.received[name];
    if (received === null || received === undefined) return received;
    const converter = this.converters.get(name);
    // The app may change an object in place, so it gets a copy.
    const value = converter ? converter.read(received) : copyContent(received);
    if (typeof value === 'object') this.current.set(name, value);
    return value;
  }

  private held(name: string): unknown {
    const value = this.current.get(name);
    followZone(value);
    return value;
  }

  setAttribute(name: string, value: unknown): void {
    const before = this.current.has(name) ? this.current.get(name) : this.received[name];
    this.current.set(name, value);
    if (!Object.is(before, value)) this.announce();
  }

  /** The declared attributes that a save has to send, in the server's format. */
  changes(): Attributes {
    const changes: Attributes = {};
    for (const name of new Set([...this.current.keys(), ...this.doubtful])) {
      if (!this.converters.has(name)) continue;
      const value = this.wireValue(name);
      if (value !== undefined && !this.isExpected(name, value)) changes[name] = copyContent(value);
    }
    return changes;
  }

  /** Whether the server has this value, and will still have it after the running saves. */
  private isExpected(name: string, value: unknown): boolean {
    if (this.doubtful.has(name)) return false;
    for (const { attributes } of this.underWay ?? [])
      if (name in attributes && !sameContent(value, attributes[name])) return false;
    return sameContent(value, this.received[name]);
  }

  private wireValue(name: string): unknown {
    const value = this.current.has(name) ? this.held(name) : this.received[name];
    return this.converters.get(name)?.write(value, this.received[name]) ?? value;
  }

  /** Makes all current values count as received from the server: a save does not send them. */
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

  /** Makes the current values those that a new record returns to when its changes are discarded. */
  noteStart(): void {
    if (this.current.size) this.start = copyValues(this.current);
    this.links.noteStart();
  }

  /** Takes back what the app has changed since the record was read, saved or created, except the links in `keep`. */
  discardChanges(keep: readonly string[]): void {
    this.current.clear();
    for (const [name, value] of copyValues(this.start)) this.current.set(name, value);
    this.links.discardChanges(!this.key, keep, this.underWay ?? []);
    this.announce();
  }

  /** The names of the attributes and to-one links with unsaved changes. */
  changedNames(): string[] {
    return [...Object.keys(this.changes()), ...this.links.changedSingles()];
  }

  /** Makes the next save send these fields: after one without a clear answer the server may have either value. */
  doubt(names: readonly string[]): void {
    for (const name of names) {
      if (this.converters.has(name)) this.doubtful.add(name);
      else this.links.doubt(name);
    }
    this.announce();
  }

  /** Whether the server may have another value of this attribute than the one last read. */
  isInDoubt(name: string): boolean {
    return this.doubtful.has(name);
  }

  /** Takes the server's answer; what the app has changed since `sent` stays changed. */
  receive(answered: Attributes, sent?: Sent): void {
    const attributes = sent?.isOvertaken ? {} : answered;
    const expected = { ...this.received, ...sent?.attributes };
    const changedSince = new Set(
      [...this.current.keys()].filter((name) => !sameContent(this.wireValue(name), expected[name])),
    );
    this.received = { ...expected, ...attributes };
    for (const name of Object.keys({ ...sent?.attributes, ...attributes })) this.doubtful.delete(name);
    this.start = undefined;
    if (sent) this.settleSent(sent);
    for (const name of [...this.current.keys()]) {
      if (changedSince.has(name) || sameContent(this.wireValue(name), this.received[name])) continue;
      this.current.delete(name);
    }
    this.announce();
  }

  private settleSent(sent: Sent): void {
    if (!sent.isOvertaken) this.links.confirm(sent);
    for (const older of this.underWay ?? []) {
      if (older === sent) break;
      // The older save's answer is out of date: it only confirms the attributes that no later save has sent.
      const left = Object.entries(older.attributes).filter(([name]) => !(name in sent.attributes));
      older.attributes = Object.fromEntries(left);
      older.isOvertaken = true;
    }
    this.underWay?.delete(sent);
  }

  /** Takes fields that another copy of the record has read; they count as received from the server. */
  takeOver(other: RecordState, names: readonly string[]): void {
    for (const name of names) {
      if (this.links.takeOver(other.links, name) || other.attribute(name) === undefined) continue;
      this.received = { ...this.received, [name]: copyContent(other.wireValue(name)) };
      this.current.delete(name);
      this.doubtful.delete(name);
    }
    this.announce();
  }

  link(name: string): unknown {
    this.track();
    return this.links.handOut(name);
  }

  setLink(name: string, value: unknown): void {
    if (this.links.set(name, value, !this.key)) this.announce();
  }

  /** Puts a record into a list to which the server has just linked it. */
  joinList(name: string, record: unknown): void {
    this.links.join(name, record);
    this.announce();
  }

  /**
   * The data for a save: the changed attributes, and the links that the app has set or whose records the server has
   * sent. Throws for an invalid date, which JSON would turn into null.
   */
  takeChanges(): Sent {
    const attributes = this.changes();
    for (const [name, value] of Object.entries(attributes))
      if (value instanceof Date && Number.isNaN(value.getTime()))
        throw new RangeError(`"${name}" holds no valid date`);
    return { attributes, ...this.links.toSend(), begun: serverTime() };
  }

  /** Takes the changes for a save, which is on its way until its answer is received or it has failed. */
  startSave(): Sent {
    const sent = this.takeChanges();
    this.isSought = false;
    (this.underWay ??= new Set()).add(sent);
    return sent;
  }

  failSave(sent: Sent): void {
    if (this.underWay?.delete(sent)) this.announce();
  }
}

function copyValues(values?: ReadonlyMap<string, unknown>): Map<string, unknown> {
  return new Map([...(values ?? [])].map(([name, value]) => [name, copyContent(value)]));
}
