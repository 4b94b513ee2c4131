import type { TypeName } from './types/index.ts';
import type { Entry } from './world.ts';

/** The most that one record of a visitor or customer may hold. */
export const LARGEST_RECORD = 40_000;

/** The most that everything from visitors and customers may hold together, files included. */
const MOST_BYTES = 160 * 1024 * 1024;

interface Share {
  sender: string;
  bytes: number;
  /** The records of types that may have to go, the least recently used first. */
  records: Map<Entry, TypeName>;
}

/**
 * Counts what visitors and customers keep in memory, by the network address that it came from. When the memory is full,
 * the largest share gives up its oldest records, so that nobody drives out what others are using.
 */
export class Shares {
  private readonly shares = new Map<string, Share>();
  private readonly counted = new Map<Entry, { share: Share; bytes: number }>();
  private bytes = 0;
  private latest: Entry | undefined;

  /** Counts a new or changed record. `type` is given if it may have to go. */
  count(row: Entry, bytes: number, sender: string, type?: TypeName): void {
    this.free(row);
    const share = this.shares.get(sender) ?? { sender, bytes: 0, records: new Map<Entry, TypeName>() };
    this.shares.set(sender, share);
    this.counted.set(row, { share, bytes });
    this.add(bytes, share);
    if (type) share.records.set(row, type);
    this.latest = row;
  }

  /** Notes that somebody reads or changes a record. */
  use(row: Entry): void {
    const records = this.counted.get(row)?.share.records;
    const type = records?.get(row);
    if (!records || !type) return;
    records.delete(row);
    records.set(row, type);
    this.latest = row;
  }

  free(row: Entry): void {
    const { share, bytes = 0 } = this.counted.get(row) ?? {};
    if (!share) return;
    this.counted.delete(row);
    share.records.delete(row);
    this.add(-bytes, share);
    if (!share.bytes) this.shares.delete(share.sender);
  }

  /** The next record that has to go; undefined once the rest fits, or if nothing in the largest share may go. */
  surplus(isDisposable: (type: TypeName, row: Entry) => boolean): [TypeName, Entry] | undefined {
    if (this.bytes <= MOST_BYTES) return undefined;
    for (const [row, type] of this.largest().records)
      if (row !== this.latest && isDisposable(type, row)) return [type, row];
    return undefined;
  }

  /** Whether this address fills the memory with records that can't go. */
  isFull(sender: string): boolean {
    return this.bytes > MOST_BYTES && this.largest().sender === sender;
  }

  private largest(): Share {
    let largest: Share | undefined;
    for (const share of this.shares.values()) if (share.bytes > (largest?.bytes ?? 0)) largest = share;
    return largest!;
  }

  private add(bytes: number, share: Share): void {
    share.bytes += bytes;
    this.bytes += bytes;
  }
}
