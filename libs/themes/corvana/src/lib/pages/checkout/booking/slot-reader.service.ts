import { inject, Injectable } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import { CheckoutService, type BookingSlotModel } from '@qov/plugins/store';
import { defer, map, of, switchMap, type Observable } from 'rxjs';
import { ReadAhead } from '../read-ahead';

/** Reads the booking slots of a shipping method, including those that can no longer be booked. */
@Injectable({ providedIn: 'root' })
export class SlotReader {
  private readonly store = inject(BrevaneDataStore);
  private readonly checkout = inject(CheckoutService);

  /** Slots by the id of the shipping method. The previous step of the checkout reads them ahead. */
  readonly ofMethod = new ReadAhead((id) => this.read(id));

  private read(methodId: string): Observable<BookingSlotModel[]> {
    const slots = defer(() => this.checkout.getBookingSlots(methodId, new Date())).pipe(
      map((found) => found.getModels()),
    );
    return slots.pipe(
      // The server creates the slots only on request. If there are still none after that, the shop offers none.
      switchMap((found) => (found.length ? of(found) : this.create().pipe(switchMap(() => slots)))),
      map((found) => this.checkout.evaluateBookingSlots(found)),
    );
  }

  private create(): Observable<unknown> {
    return this.store.httppost('/api/store/booking-slot/create_all_booking_slots/', {});
  }
}
