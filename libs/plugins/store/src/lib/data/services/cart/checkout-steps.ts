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

/** Where the customer stands on the road from the cart page to the order, and where it leads on. */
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
    // Whoever signs in again gets back the cart with its booked slot.
    cart.changes.pipe(distinctUntilChanged()).subscribe(() => {
      if (this.isInCheckout) this.booking.armDeadline();
    });
  }

  /** Follows the customer into the checkout and out of it. */
  private follow(url: string): void {
    // Who has to sign in again comes back, and wants his time and his payment as they were.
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

  getPreviousCheckoutStep(): string {
    return this.previousStep;
  }

  setPreviousCheckoutStep(step: string): void {
    this.previousStep = step;
  }

  getCheckoutNextStepRoute(): Observable<NextStep> {
    if (this.owner.cartHasUser())
      return of({ route: ['checkout', NEXT_PAGE[this.step] ?? 'review-order'], options: {} });
    return this.routeWithUser(['checkout', 'select-shipping'], '/checkout/select-shipping/').pipe(
      this.cart.reporting('getCheckoutNextStepRoute'),
    );
  }

  getCheckoutWebsiteRoute(): Observable<NextStep> {
    return this.owner.cartHasUser()
      ? of({ route: ['checkout'], options: {} })
      : this.routeWithUser(['checkout'], '/checkout');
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

  getCheckoutPreviousStepRoute(): string[] {
    const isPage = ['select-shipping', 'booking', 'select-payment'].includes(this.step);
    return isPage ? ['checkout', this.step] : ['shopping', 'cart'];
  }
}

// The sign-in page names the checkout in its query.
export const liesInCheckout = (address: string) => address.split(/[?#]/)[0].includes('/checkout/');
