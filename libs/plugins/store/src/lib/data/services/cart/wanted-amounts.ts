import { computed, Injectable, signal } from '@angular/core';
import { storedEntry } from '@qov/core/data';
import { filter, first, fromEvent, race, startWith, Subject, timer, type Observable } from 'rxjs';
import type { CartItemModel } from '../../models/CartItem.model';

/** Taps with shorter pauses between them are sent as one change. */
const TAP_PAUSE_MS = 1000;

/** Where the phone keeps the purchases that were sent but not answered: their requests may outlive the page. */
const entry = storedEntry<[product: string, purchase: WantedChange][]>('sentPurchases');

/** A change that the customer wants of a product's amount in the cart. */
export interface WantedChange {
  /** The amount in the cart before the change. */
  readonly from: number;
  readonly by: number;
  readonly isSending: boolean;
}

/**
 * The changes of amounts that the server has not answered yet, one for each product: all buttons of the product show
 * and change the same one. Without a change, the customer wants the amount that the cart holds.
 */
@Injectable({ providedIn: 'root' })
export class WantedAmounts {
  private readonly changes = signal<Changes>(storedPurchases());
  /** The purchases that were sent before the restart. Until they arrive, a second tap would buy the product twice. */
  readonly late = this.changes();
  private readonly sendNow = new Subject<void>();
  /** Fires whenever the changes are others than before: with false if one has left another amount than shown. */
  private readonly updates = new Subject<boolean>();

  changeOf(productId?: string): WantedChange | undefined {
    return this.changes().get(productId!);
  }

  /** The amounts that the buttons show, by product, while the cart holds these lines. */
  shownFor(lines: CartItemModel[] = []): Record<string, number | undefined> {
    const goods = lines.filter(({ product }) => product);
    const held = goods.map(({ product, quantity }) => [product!.id, Number(quantity)] as const);
    const changed = [...this.changes()].map(([id, { from, by }]) => [id, from + by || undefined] as const);
    return Object.fromEntries([...held, ...changed]);
  }

  /** Whether products that the cart lacks are on their way there. */
  readonly isBuying = computed(() => [...this.changes().values()].some(({ from, by }) => !from && by > 0));

  /** Whether the customer waits for all changes to end. */
  get areAwaited(): boolean {
    return this.updates.observed;
  }

  /** Sends all taps now. Emits true once all changes have ended as shown, or false as soon as one has not. */
  settle(): Observable<boolean> {
    this.sendNow.next();
    return this.updates.pipe(
      startWith(true),
      first((isAsShown) => !isAsShown || !this.changes().size),
    );
  }

  /** Adds a tap to the product's change. `inCart` is the amount in the cart. */
  tap(productId: string, inCart: number, qty: number): void {
    const { from, by } = this.changeOf(productId) ?? { from: inCart, by: 0 };
    this.set(productId, by + qty ? { from, by: by + qty, isSending: false } : undefined);
  }

  /** Calls `send` a second after this tap, unless the change is another one by then. */
  sendLater(productId: string, send: () => void): void {
    const change = this.changeOf(productId);
    // Send now when the app goes to the background: the OS may kill it before the timer fires.
    race(timer(TAP_PAUSE_MS), this.sendNow, fromEvent(document, 'visibilitychange'))
      .pipe(
        first(),
        filter(() => change !== undefined && change === this.changeOf(productId)),
      )
      .subscribe(send);
  }

  /** Notes a change that is about to be sent, in place of all unsent taps. */
  startSending(productId: string, from: number, by: number): WantedChange {
    const change = { from, by, isSending: true };
    this.set(productId, change);
    return change;
  }

  /** Ends a change that was sent. Returns false, and leaves the newer change, if the customer wants another one by now. */
  end(productId: string, change: WantedChange, isAsShown = true): boolean {
    if (this.changeOf(productId) !== change) return false;
    this.set(productId, undefined, isAsShown);
    return true;
  }

  /** Drops all changes, because the customer empties the cart or gets another one. */
  drop(): void {
    this.changes.set(new Map());
    entry.remove();
    this.updates.next(false);
  }

  private set(productId: string, change: WantedChange | undefined, isAsShown = true): void {
    this.changes.update((changes) => withChange(changes, productId, change));
    // After a restart, products in the cart show the amount that it holds: what is ordered must be what is shown.
    const isPurchase = change?.isSending && !change.from;
    // Into the stored ones, not in place of them: other tabs note theirs there, too.
    const sent = withChange(storedPurchases(), productId, isPurchase ? change : undefined);
    if (sent.size) entry.set([...sent]);
    else entry.remove();
    this.updates.next(isAsShown);
  }
}

type Changes = ReadonlyMap<string, WantedChange>;

function withChange(changes: Changes, productId: string, change: WantedChange | undefined): Changes {
  const others = [...changes].filter(([id]) => id !== productId);
  return new Map(change ? [...others, [productId, change]] : others);
}

function storedPurchases(): Changes {
  try {
    return new Map(entry.get());
  } catch {
    return new Map();
  }
}
