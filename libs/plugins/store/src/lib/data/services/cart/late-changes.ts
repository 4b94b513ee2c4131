import { signal } from '@angular/core';
import { unlessRefused, untilAnswered } from '@qov/core/services';
import {
  catchError,
  defer,
  distinctUntilChanged,
  filter,
  first,
  map,
  merge,
  of,
  switchMap,
  tap,
  timer,
  type Observable,
} from 'rxjs';
import { ProductModel } from '../../models/Product.model';
import type { CartLines } from './cart-lines';
import type { CartReader } from './cart-reader';
import type { CurrentCart } from './current-cart';
import type { WantedChange } from './wanted-amounts';

/** How long a request without an answer may still take to reach the server. */
const ARRIVAL_MS = 5000;

/**
 * The changes of amounts that the app had sent, but not seen answered, when it was closed. Until they arrive, all buttons
 * of their products show what the customer wanted. Products that the cart still lacks after that time are bought again.
 */
export class LateChanges {
  /** Whether the last attempt to buy them has failed. */
  readonly isFailing = signal(false);

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly lines: CartLines,
  ) {
    const { wanted } = cart;
    if (!wanted.late.size) return;
    cart.itemsChanges.subscribe(() => {
      for (const [id, change] of wanted.late)
        if (Number(lines.lineOf(id)?.quantity ?? 0) !== change.from) wanted.end(id, change);
    });
    cart.changes
      .pipe(
        filter(() => !cart.initializing),
        map(() => cart.record),
        distinctUntilChanged(),
        switchMap(() => this.buyMissing().pipe(untilAnswered())),
      )
      .subscribe();
  }

  private buyMissing(): Observable<unknown> {
    const { wanted } = this.cart;
    const unended = () => [...wanted.late].filter(([id, change]) => wanted.changeOf(id) === change);
    return timer(ARRIVAL_MS).pipe(
      filter(() => unended().length > 0),
      switchMap(() => this.readLines()),
      switchMap(() => merge(...unended().map(([id, change]) => this.settle(id, change)))),
      tap({ error: () => this.isFailing.set(true), complete: () => this.isFailing.set(false) }),
    );
  }

  private readLines(): Observable<unknown> {
    this.reader.renewItems();
    return this.cart.record!.id ? this.reader.linesRead.pipe(first()) : of(undefined);
  }

  private settle(id: string, change: WantedChange): Observable<unknown> {
    const { store, wanted } = this.cart;
    const buy = () => this.lines.addToCart(store.createRecord(ProductModel, { id }), change.by);
    // Any other line now shows what will be ordered.
    return defer(() => (change.from ? of(undefined) : buy())).pipe(
      catchError((failure: unknown) => {
        if (unlessRefused(failure)) throw failure;
        return of(undefined);
      }),
      tap(() => wanted.end(id, change)),
    );
  }
}
