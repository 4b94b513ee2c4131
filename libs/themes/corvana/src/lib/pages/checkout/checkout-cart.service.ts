import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ErrorResponse } from '@qov/core/data';
import { ShoppingCartService, type CartModel } from '@qov/plugins/store';
import { NEVER, of, switchMap, throwError, type Observable } from 'rxjs';
import { customerId, Dialogs, isSignedOut } from '../../kit';

/** The whole cart for the screens of the checkout. They go on waiting when the customer has to go elsewhere first. */
@Injectable({ providedIn: 'root' })
export class CheckoutCart {
  private readonly cart = inject(ShoppingCartService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly customer = customerId();

  /**
   * A cart that can be bought. Without a store or goods the customer is led to the start page; where it breaks the
   * shop's minimum or maximum, or has just taken over an earlier one, to the cart. Whoever has lost their session
   * stays: after a new sign-in their own cart takes the place of the visitor's empty one.
   */
  filled(): Observable<CartModel> {
    const { url } = this.router;
    return this.cart
      .wholeCart((cart) => cart.user?.id === this.customer())
      .pipe(
        switchMap((cart) => {
          if (!isFilled(cart) && !this.customer()) return throwError(() => new ErrorResponse(401));
          if (isFilled(cart) && this.cart.isValidCart() && !this.cart.hasMergeNews()) return of(cart);
          // The customer may have been led elsewhere, as to an order whose answer was late.
          if (this.router.url === url) void this.leaveFor(isFilled(cart) ? '/home/cart' : '/');
          return NEVER;
        }),
      );
  }

  /** The same with its shipping method, on which times, payments and fee depend: without one he chooses it first. */
  shipped(): Observable<CartModel> {
    return this.filled().pipe(
      switchMap((cart) => {
        if (cart.shipping_method) return of(cart);
        void this.navigation.navigateBack('/checkout/select-shipping');
        return NEVER;
      }),
    );
  }

  /** Whether a failure comes from the end of the customer's session, which also gives up unfinished changes. */
  isSignedOut(failure: unknown): boolean {
    return isSignedOut(failure) || !this.customer();
  }

  /** Where a failure tells that the cart is gone, the customer has another one, and has decided nothing about it. */
  async leaveIfGone(failure: unknown): Promise<void> {
    if (isCartGone(failure)) await this.leaveFor('/home/cart');
  }

  async leaveFor(address: string): Promise<void> {
    // A step may lie over the review.
    await this.dialogs.closeAll();
    await this.navigation.navigateRoot(address);
  }
}

export const isCartGone = (failure: unknown) => failure instanceof ErrorResponse && failure.is('cart_gone');

const isFilled = ({ warehouse, items }: CartModel) => Boolean(warehouse && items?.length);
