import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { distinctUntilChanged, filter, first, map, of, switchMap, type Observable } from 'rxjs';
import type { CartOwner } from './cart-owner';
import type { CurrentCart } from './current-cart';
import type { SlotBooking } from './slot-booking';

export interface NextStep {
  route: string[];
  options: { queryParams?: Record<string, string> };
}

const NEXT_PAGE: Record<string, string> = {
  initial: 'select-shipping',
  'select-shipping': 'booking',
  booking: 'select-payment',
};

/** The customer's current step of the checkout, and the routes to the next and the previous one. */
export class CheckoutSteps {
  private step = 'initial';
  private previousStep = '';
  private isInCheckout = false;

  constructor(
    private readonly cart: CurrentCart,
    private readonly owner: CartOwner,
    private readonly booking: SlotBooking,
  ) {
    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe((event) => this.follow(event.urlAfterRedirects));
    // After a new sign-in the customer's cart is back with its booked slot, whose deadline runs on.
    cart.changes.pipe(distinctUntilChanged()).subscribe(() => {
      if (this.isInCheckout) this.booking.armDeadline();
    });
  }

  /** Resets the steps and releases the booked slot when the customer leaves the checkout. */
  private follow(url: string): void {
    // A customer whose session has ended returns from the sign-in to the checkout and keeps the slot.
    if (url.startsWith('/auth/')) return;
    const isInCheckout = liesInCheckout(url);
    if (this.isInCheckout && !isInCheckout) {
      this.step = 'initial';
      this.previousStep = '';
      this.booking.resetBookingSlot();
    }
    this.isInCheckout = isInCheckout;
  }

  setCheckoutStep(step: string): void {
    this.previousStep = this.step;
    this.step = step;
  }

  getCheckoutStep(): string {
    return this.step;
  }

  getCheckoutNextStepRoute(): Observable<NextStep> {
    if (this.owner.cartHasUser())
      return of({ route: ['checkout', NEXT_PAGE[this.step] ?? 'review-order'], options: {} });
    return this.routeWithUser(['checkout', 'select-shipping'], '/checkout/select-shipping/').pipe(
      this.cart.reporting('getCheckoutNextStepRoute'),
    );
  }

  /** Gives the cart to the signed-in user first, or leads to the sign-in. */
  private routeWithUser(route: string[], redirect: string): Observable<NextStep> {
    return this.owner.userChanges.pipe(
      first(),
      switchMap((user) => {
        if (!user) return of({ route: ['auth', 'sign-in'], options: { queryParams: { redirect } } });
        return this.owner.giveCartTo(user).pipe(map(() => ({ route, options: {} })));
      }),
    );
  }

  // This app doesn't use the members below.

  getPreviousCheckoutStep(): string {
    return this.previousStep;
  }

  setPreviousCheckoutStep(step: string): void {
    this.previousStep = step;
  }

  getCheckoutWebsiteRoute(): Observable<NextStep> {
    return this.owner.cartHasUser()
      ? of({ route: ['checkout'], options: {} })
      : this.routeWithUser(['checkout'], '/checkout');
  }

  getCheckoutPreviousStepRoute(): string[] {
    const isPage = ['select-shipping', 'booking', 'select-payment'].includes(this.step);
    return isPage ? ['checkout', this.step] : ['shopping', 'cart'];
  }
}

// Without the query: that of the sign-in page contains the URL of the checkout.
export const liesInCheckout = (address: string) => address.split(/[?#]/)[0]!.includes('/checkout/');
