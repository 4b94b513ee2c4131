import { inject } from '@angular/core';
import { setServerClock, whyFailed, type Query } from '@qov/core/data';
import { AnalyticsService } from '@qov/core/services';
import { of, tap, type MonoTypeOperatorFunction, type Observable } from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import { noCart } from './cart-failures';
import { keepToken } from './cart-token';
import type { CartField, CurrentCart } from './current-cart';

/** Saves of the current cart that only a running change of its queue may use: no other change runs beside it. */
export class CartTurn {
  private readonly analytics = inject(AnalyticsService);

  constructor(private readonly cart: CurrentCart) {}

  /** Saves the whole current cart. */
  saveNow(query?: Query): Observable<CartModel> {
    const { record: cart, user } = this.cart;
    if (!cart) return noCart();
    if (user && !cart.user) cart.user = user;
    return cart.save(query).pipe(
      tap((saved) => {
        this.analytics.setClearSaleSessionId(saved.token);
        if (saved !== this.cart.record) return;
        this.cart.publish();
        keepToken(saved.token);
        this.cart.hurryInBackground();
      }),
      this.notingAnswers(),
      this.cart.reporting('saveCart'),
    );
  }

  /** Sets these fields and saves the whole cart; after a failure the fields get their former values back. */
  saveWith(fields: Partial<CartModel>, query?: Query): Observable<CartModel> {
    const cart = this.cart.record!;
    const names = Object.keys(fields) as CartField[];
    const before = Object.fromEntries(names.map((name) => [name, cart[name]]));
    Object.assign(cart, fields);
    return this.saveNow(query).pipe(tap({ error: () => Object.assign(cart, before) }));
  }

  /** The current cart, saved first if it is not on the server yet. */
  saved(): Observable<CartModel> {
    const { record } = this.cart;
    return record?.id ? of(record) : this.saveNow();
  }

  /** Saves single fields of the current cart and takes them, as the server answers them, into the phone's copy. */
  saveFields(fields: Partial<CartModel>, query?: Query, also: CartField[] = []): Observable<CartModel> {
    const cart = this.cart.record!;
    const change = this.cart.store.createRecord(CartModel, { ...fields, id: cart.id });
    return change.save(query).pipe(
      tap((saved) => {
        this.analytics.setClearSaleSessionId(cart.token);
        cart.takeOver(saved, [...(Object.keys(fields) as CartField[]), ...also]);
      }),
      this.notingAnswers(),
    );
  }

  private notingAnswers(): MonoTypeOperatorFunction<CartModel> {
    return tap({
      next: ({ updated }) => setServerClock(updated),
      error: (failure: unknown) => (this.cart.areChoicesInDoubt ||= whyFailed(failure).leavesDoubt),
    });
  }
}
