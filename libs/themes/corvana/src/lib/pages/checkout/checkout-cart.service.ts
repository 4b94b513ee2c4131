import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ErrorResponse, whyFailed } from '@qov/core/data';
import { ShoppingCartService, type CartModel } from '@qov/plugins/store';
import { NEVER, of, switchMap, throwError, type Observable } from 'rxjs';
import { customerId, Dialogs } from '../../kit';

/**
 * The whole cart for the pages of the checkout. The streams don't emit if the customer has to leave the page first.
 */
@Injectable({ providedIn: 'root' })
export class CheckoutCart {
  private readonly cart = inject(ShoppingCartService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly customer = customerId();

  /**
   * A cart that can be ordered. Without a store or goods the customer is led to the start page; with a total outside
   * the shop's limits, or after a merge with an earlier cart, to the cart. After the end of their session they stay:
   * a new sign-in brings their own cart back.
   */
  filled(): Observable<CartModel> {
    const { url } = this.router;
    return this.cart
      .wholeCart((cart) => cart.user?.id === this.customer())
      .pipe(
        switchMap((cart) => {
          if (!isFilled(cart) && !this.customer()) return throwError(() => new ErrorResponse(401));
          if (isFilled(cart) && this.cart.isValidCart() && !this.cart.hasMergeNews()) return of(cart);
          // The app may have opened another page meanwhile, such as an order whose answer came late.
          if (this.router.url === url) void this.leaveFor(isFilled(cart) ? '/home/cart' : '/');
          return NEVER;
        }),
      );
  }

  /** Like `filled`, but with a shipping method. A customer whose cart has none is led to the step that chooses it. */
  shipped(): Observable<CartModel> {
    return this.filled().pipe(
      switchMap((cart) => {
        if (cart.shipping_method) return of(cart);
        void this.navigation.navigateBack('/checkout/select-shipping', { replaceUrl: true });
        return NEVER;
      }),
    );
  }

  /** Whether the session's end is the reason for a failure. Changes that it has cancelled fail with other errors. */
  isSessionOver(failure: unknown): boolean {
    return whyFailed(failure).isSignedOut || !this.customer();
  }

  /** Leads to the cart page if the server no longer has the cart: a new one has no shipping method or payment. */
  async leaveIfGone(failure: unknown): Promise<void> {
    if (whyFailed(failure).is('cart_gone')) await this.leaveFor('/home/cart');
  }

  async leaveFor(address: string): Promise<void> {
    // A step may be open as a modal over the review page.
    await this.dialogs.closeAll();
    // "Back" would lead to the same page of the checkout, and from there here again.
    await this.navigation.navigateRoot(address, { replaceUrl: true });
  }
}

const isFilled = ({ warehouse, items }: CartModel) => Boolean(warehouse && items?.length);
