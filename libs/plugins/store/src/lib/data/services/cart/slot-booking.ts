import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { phoneStorage, timeUntil } from '@qov/core/data';
import { filter, fromEvent, of, ReplaySubject, type Observable } from 'rxjs';
import type { BookingSlotModel } from '../../models/BookingSlot.model';
import type { CartModel } from '../../models/Cart.model';
import type { CartReader } from './cart-reader';
import type { CurrentCart } from './current-cart';

/** The cart's booked slot, and the deadline until which the server reserves it. */
export class SlotBooking {
  private readonly router = inject(Router);
  private readonly deadlines = new ReplaySubject<boolean>(1);
  private timer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
  ) {
    cart.left.subscribe(() => this.cancelDeadline());
    // Timers stand still while the phone sleeps. Without a timer there is no slot to lose, or it is being ordered.
    fromEvent(document, 'visibilitychange')
      .pipe(
        filter(() => this.timer !== undefined),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.armDeadline());
  }

  /** Books a slot; the server keeps it for the cart until the deadline it answers. */
  setBookingSlot(booking_slot: BookingSlotModel): Observable<CartModel> {
    return this.cart.choose('setBookingSlot', () => ({ booking_slot }), {
      query: { include: 'booking_slot' },
      also: ['booking_deadline'],
      chosen: () => {
        this.armDeadline();
        this.reader.refresh();
      },
    });
  }

  armDeadline(): void {
    this.cancelDeadline();
    const deadline = this.cart.record?.booking_deadline_date;
    if (!deadline) return;
    this.timer = setTimeout(() => this.end(), timeUntil(deadline));
  }

  cancelDeadline(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }

  private end(): void {
    this.resetBookingSlot();
    if (phoneStorage.get('isWebsite') === 'true') this.deadlines.next(true);
    else this.redirectToRebook();
  }

  redirectToRebook(): void {
    void this.router.navigate(['/', 'checkout', 'booking'], { queryParams: { deadlineReached: true } });
  }

  /** Gives the booked slot back, also one whose booking is still on its way or was never answered. */
  resetBookingSlot(): void {
    const isBooked = this.forget();
    this.cart.queue.change<unknown>((turn) => {
      const isHeld = this.forget() || isBooked || this.cart.areChoicesInDoubt;
      return isHeld && this.cart.record?.id ? turn.saveNow({ include: 'booking_slot' }) : of(undefined);
    });
  }

  /** Removes the slot from the phone's copy of the cart, and returns whether there was one. */
  forget(): boolean {
    this.cancelDeadline();
    const cart = this.cart.record;
    if (!cart) return false;
    const isBooked = Boolean(cart.booking_slot);
    cart.booking_deadline = undefined;
    cart.booking_slot = null;
    return isBooked;
  }

  // This app doesn't use the members below.

  readonly bookingSlotDeadlineOver = this.deadlines.asObservable();
}
