import { signal } from '@angular/core';
import { unlessRefused, untilAnswered } from '@qov/core/services';
import { defer, delay, EMPTY, filter, finalize, first, timeout, type Observable } from 'rxjs';
import { ProductModel } from '../../models/Product.model';
import { LINES_TIMEOUT_MS, type CartLines } from './cart-lines';
import type { CartReader } from './cart-reader';
import type { CurrentCart } from './current-cart';

/** How long after the app's start the changes that its last page sent may still arrive. */
const ARRIVAL_MS = 5000;

/**
 * The changes of amounts that the app's last page has sent without getting an answer. Until they arrive, all buttons of
 * their products show what the customer wanted.
 */
export class LateChanges {
  /** Whether several attempts to buy the products that the last page could not send have failed. */
  readonly isFailing = signal(false);

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly lines: CartLines,
  ) {
    if (!cart.wanted.late.size) return;
    cart.itemsChanges.subscribe(() =>
      this.end((product, amount) => Number(lines.lineOf(product)?.quantity ?? 0) === amount),
    );
    cart.itemsChanges.pipe(first(), delay(ARRIVAL_MS)).subscribe(() => this.readLines());
  }

  /** Ends those changes for which `isOver` is true, given the amount that was wanted. */
  private end(isOver: (productId: string, amount: number) => boolean = () => true): void {
    const { wanted } = this.cart;
    for (const [id, change] of wanted.late) if (isOver(id, change.from + change.by)) wanted.end(id, change);
  }

  /** Reads the lines once more: requests that outlived the last page may reach the server only after the first read. */
  private readLines(): void {
    const cart = this.cart.record;
    this.cart.queue
      .read(() => this.reader.getCartItems())
      .pipe(
        untilAnswered(unlessRefused),
        // The buttons of the products must not stay busy for as long as the server fails.
        timeout({ first: LINES_TIMEOUT_MS, with: () => this.readLater() }),
        filter(() => cart === this.cart.record),
        finalize(() => this.end()),
      )
      .subscribe({
        next: (result) => {
          this.reader.areSumsOld = true;
          this.reader.takeItems(result);
        },
        // The next change of a cart that is gone replaces it.
        error: () => undefined,
      });
  }

  private readLater(): Observable<never> {
    this.reader.renewItems();
    return EMPTY;
  }

  /** Buys the products for which the last page had no cart yet when it was closed. */
  buyProducts(): void {
    const { store, wanted } = this.cart;
    for (const [id, late] of wanted.late) {
      if (late.from || wanted.changeOf(id) !== late) continue;
      const change = wanted.startSending(id, 0, late.by);
      const product = store.createRecord(ProductModel, { id });
      defer(() => this.lines.addToCart(product, late.by))
        .pipe(
          untilAnswered((failure) => unlessRefused(failure) && this.isStillMissing(id), this.isFailing),
          finalize(() => wanted.end(id, change)),
        )
        .subscribe({ error: () => undefined });
    }
  }

  /** Whether the lines, read again after a failed purchase, lack it. Otherwise, another try could add the amount again. */
  private isStillMissing(productId: string): boolean {
    if (!this.cart.record?.id) return true;
    return !this.reader.areLinesInDoubt && !this.lines.lineOf(productId);
  }
}
