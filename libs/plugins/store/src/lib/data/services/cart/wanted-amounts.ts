import { Injectable, signal } from '@angular/core';
import { filter, first, fromEvent, race, timer } from 'rxjs';

/** Taps with shorter pauses between them are sent as one change. */
const TAP_PAUSE_MS = 1000;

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
  private readonly changes = signal<ReadonlyMap<string, WantedChange>>(new Map());

  changeOf(productId?: string): WantedChange | undefined {
    return this.changes().get(productId!);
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
    race(timer(TAP_PAUSE_MS), fromEvent(document, 'visibilitychange'))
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
  end(productId: string, change: WantedChange): boolean {
    if (this.changeOf(productId) !== change) return false;
    this.set(productId, undefined);
    return true;
  }

  /** Drops all changes, because the customer empties the cart or gets another one. */
  drop(): void {
    this.changes.set(new Map());
  }

  private set(productId: string, change: WantedChange | undefined): void {
    this.changes.update((before) => {
      const changes = new Map(before);
      if (change) changes.set(productId, change);
      else changes.delete(productId);
      return changes;
    });
  }
}
