import { inject, Injectable } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import { CheckoutService, type BookingSlotModel } from '@qov/plugins/store';
import { defer, map, of, switchMap, type Observable } from 'rxjs';
import { ReadAhead } from '../read-ahead';

/** The times that customers can still book, or no longer. */
@Injectable({ providedIn: 'root' })
export class SlotReader {
  private readonly store = inject(BrevaneDataStore);
  private readonly checkout = inject(CheckoutService);

  /** By the id of the shipping method; the step before the booking can begin with it. */
  readonly ofMethod = new ReadAhead((id) => this.read(id));

  private read(methodId: string): Observable<BookingSlotModel[]> {
    const slots = defer(() => this.checkout.getBookingSlots(methodId, new Date())).pipe(
      map((found) => found.getModels()),
    );
    return slots.pipe(
      // The shop makes its times when somebody first wants one. If there are none even then, it has none.
      switchMap((found) => (found.length ? of(found) : this.create().pipe(switchMap(() => slots)))),
      map((found) => this.checkout.evaluateBookingSlots(found)),
    );
  }

  private create(): Observable<unknown> {
    return this.store.httppost('/api/store/booking-slot/create_all_booking_slots/', {});
  }
}
