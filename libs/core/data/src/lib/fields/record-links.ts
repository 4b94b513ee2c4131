import type { AbstractModel } from '../models/abstract.model';

/** The value of a link, and whether the server or the app has set it. */
interface Link {
  value: unknown;
  /**
   * `records`: the server sent the linked records. `identifier`: it sent only an identifier, or the app has added
   * records to a list that was never loaded, so that a save must not send the link. Undefined: the app has set it.
   */
  read?: 'records' | 'identifier';
  /** The link as last read or saved (null for none), kept from the moment the app may have changed it. */
  before?: Link | null;
}

/** The links that a save sends, kept to tell afterwards what the app has changed during the request. */
export interface SentLinks {
  links: Map<string, unknown>;
  /** Members of lists that had no id yet when the save was sent. */
  newcomers: ReadonlySet<unknown>;
}

/** The links of one record, each with the value that was last read or saved. */
export class RecordLinks {
  private readonly links = new Map<string, Link>();

  /** The link's value, for code that changes no list in place. */
  held(name: string): unknown {
    return this.links.get(name)?.value;
  }

  /** The link's value for the app. It may change a list in place, so a copy of the list is kept first. */
  handOut(name: string): unknown {
    const link = this.links.get(name);
    if (link && link.before === undefined && Array.isArray(link.value))
      link.before = { value: [...link.value], read: link.read };
    return link?.value;
  }

  /** Whether the list is loaded, or was set by the app. */
  isRead(name: string): boolean {
    const link = this.links.get(name);
    return Array.isArray(link?.value) && link.read !== 'identifier';
  }

  /** Sets a link for the app. Returns false if it has this value already. */
  set(name: string, value: unknown, isNew: boolean): boolean {
    const held = this.links.get(name);
    // A form writes back the value that it was filled with: a link read as `identifier` stays so.
    if (held && held.value === value) return false;
    const before = held?.before === undefined ? (held ?? null) : held.before;
    const isPart = held?.value ? held.read === 'identifier' : !isNew;
    const read = isPart && isAddedTo(held?.value, value) ? 'identifier' : undefined;
    this.links.set(name, { value, read: held?.read === 'records' ? 'records' : read, before });
    return true;
  }

  /** Takes a link from the server's answer. An undefined value removes it. */
  receive(name: string, value: unknown, read: Link['read'] = 'records'): void {
    if (value === undefined) this.links.delete(name);
    else this.links.set(name, { value, read });
  }

  /** Takes a list from the server's answer. Members that had no id yet when the request was sent stay in the list. */
  receiveList(name: string, list: unknown[], sent?: SentLinks): void {
    const held = this.held(name);
    if (!Array.isArray(held)) return this.receive(name, list);
    const newcomers = held.filter((record) => isNewcomer(record, sent) && !list.includes(record));
    this.receive(name, [...list, ...newcomers]);
  }

  /** Puts a record into a list to which the server has just linked it. */
  join(name: string, record: unknown): void {
    const link = this.links.get(name);
    const add = (list: unknown) => [...new Set(list as unknown[] | undefined).add(record)];
    if (!link) {
      // The server may have more records in a list that was never read: a save must not replace it by this one.
      this.links.set(name, { value: [record], read: 'identifier' });
    } else {
      const before = link.before && { ...link.before, value: add(link.before.value) };
      this.links.set(name, { ...link, value: add(link.value), before });
    }
  }

  /** Copies a link that another copy of the record has read. Returns false if neither copy has a link of this name. */
  takeOver(other: RecordLinks, name: string): boolean {
    const link = other.links.get(name);
    const held = this.links.get(name);
    if (link) {
      if (link.read !== 'identifier' || idOf(link) !== idOf(held))
        this.links.set(name, { value: link.value, read: link.read ?? 'records' });
    } else if (held && !Array.isArray(held.value)) {
      // The other copy lacks a single link because there is none, but a list because it was not read.
      this.links.delete(name);
    }
    return Boolean(link ?? held);
  }

  /** The links for a save to send: those that the app has set, and those whose records the server has sent. */
  toSend(): SentLinks {
    const lists = [...this.links.values()].map(({ value }) => value).filter(Array.isArray);
    const known = [...this.links].filter(
      ([, link]) => link.read !== 'identifier' && !isListOfNewcomers(link),
    );
    return {
      links: new Map(known.map(([name, { value }]) => [name, Array.isArray(value) ? [...value] : value])),
      newcomers: new Set(lists.flat().filter((record) => isNewcomer(record))),
    };
  }

  /** Notes that the server has stored the links of a save. */
  confirm({ links }: SentLinks): void {
    for (const [name, value] of links) {
      const link = this.links.get(name);
      if (link) link.before = { value, read: link.read };
    }
  }

  /** Makes the current links the state to which `discardChanges` returns. */
  noteStart(): void {
    for (const link of this.links.values()) link.before = undefined;
  }

  /** Undoes the app's changes. A new record keeps the unsaved records it was created with, a stored one keeps none. */
  discardChanges(isNew: boolean, keep: readonly string[], underWay: Iterable<SentLinks>): void {
    for (const [name, { before }] of this.links) {
      if (before === undefined || keep.includes(name)) continue;
      if (before) {
        const { value, read } = before;
        const isReduced = Array.isArray(value) && !isNew;
        this.links.set(name, { value: isReduced ? value.filter((one) => !isNewcomer(one)) : value, read });
      } else this.links.delete(name);
      // Otherwise the link would count as changed since a running save was sent, and keep out the link in its answer.
      for (const { links } of underWay) if (links.has(name)) links.set(name, this.held(name));
    }
  }

  /**
   * Whether the app has changed a link since it was last read or saved or, given the links that a save has sent,
   * since that save. New records in a list do not count.
   */
  isChanged(name: string, sent?: SentLinks): boolean {
    const link = this.links.get(name);
    if (!link || link.read === 'identifier') return false;
    if (!sent && link.before === undefined) return false;
    const before = sent ? sent.links.get(name) : link.before?.value;
    if (!Array.isArray(link.value)) return link.value !== before;
    const known = link.value.filter((record) => !isNewcomer(record, sent));
    if (!Array.isArray(before)) return known.length > 0 || link.value.length === 0;
    const knownBefore = before.filter((record) => !isNewcomer(record, sent));
    return (
      known.length !== knownBefore.length || known.some((record, place) => record !== knownBefore[place])
    );
  }

  /** The links to single records that the app has changed. */
  changedSingles(): string[] {
    return [...this.links]
      .filter(([name, { value }]) => !Array.isArray(value) && this.isChanged(name))
      .map(([name]) => name);
  }

  /** Makes the next save send the link, even if it is empty or the server has sent only its identifier. */
  doubt(name: string): void {
    const link = this.links.get(name);
    if (!link) this.links.set(name, { value: null });
    else if (link.read === 'identifier') this.links.set(name, { value: link.value });
  }

  /** The records behind all links. */
  records(): AbstractModel[] {
    return [...this.links.values()].flatMap(({ value }) => (value ?? []) as AbstractModel | AbstractModel[]);
  }
}

const idOf = (link?: Link) => (link?.value as { id?: string } | null | undefined)?.id;

/** Whether the record has no id yet, or had none when that save was sent. */
const isNewcomer = (record: unknown, sent?: SentLinks) =>
  !(record as { id?: string }).id || sent?.newcomers.has(record) === true;

/** Whether a list has only new records and former members. False for an empty one if no list was there before. */
const isAddedTo = (before: unknown, list: unknown) =>
  Array.isArray(list) &&
  (list.length > 0 || Array.isArray(before)) &&
  list.every((record) => isNewcomer(record) || (Array.isArray(before) && before.includes(record)));

/** Whether a list that was never read has only new records. The server may have others: a save leaves it out. */
function isListOfNewcomers({ value, read }: Link): boolean {
  return !read && Array.isArray(value) && value.length > 0 && value.every((record) => isNewcomer(record));
}
