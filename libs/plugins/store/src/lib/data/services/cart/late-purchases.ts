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
  timeout,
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
 * The purchases that the app had sent, but not seen answered, when it was closed. All buttons of their products show
 * them until they arrive. What the cart still lacks after that time is bought again.
 */
export class LatePurchases {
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
      for (const [id, purchase] of wanted.late) if (lines.lineOf(id)) wanted.end(id, purchase);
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
    const missing = () => [...wanted.late].filter(([id, purchase]) => wanted.changeOf(id) === purchase);
    return timer(ARRIVAL_MS).pipe(
      filter(() => missing().length > 0),
      switchMap(() => this.readLines()),
      switchMap(() => merge(...missing().map(([id, purchase]) => this.buy(id, purchase)))),
      tap({ error: () => this.isFailing.set(true), complete: () => this.isFailing.set(false) }),
    );
  }

  private readLines(): Observable<unknown> {
    this.reader.renewItems();
    return this.cart.record!.id
      ? this.reader.linesRead.pipe(first(), timeout({ first: ARRIVAL_MS }))
      : of(undefined);
  }

  private buy(id: string, purchase: WantedChange): Observable<unknown> {
    const { store, wanted } = this.cart;
    return defer(() => this.lines.addToCart(store.createRecord(ProductModel, { id }), purchase.by)).pipe(
      catchError((failure: unknown) => {
        // A customer who waits to go on orders the cart without it.
        if (unlessRefused(failure) && !wanted.areAwaited) throw failure;
        return of(undefined);
      }),
      tap(() => wanted.end(id, purchase)),
    );
  }
}
