/*
 * Checks that SlotReader has the server make booking slots when a shop has none, and that it asks
 * for this once. The store and the checkout service are replaced by fakes that share one list.
 */
import { TestBed } from '@angular/core/testing';
import { QueryResult } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { CheckoutService } from '@qov/plugins/store';
import { lastValueFrom, of } from 'rxjs';
import { SlotReader } from './slot-reader.service';

it.each([
  { shop: 'that has made none yet', made: ['a'] },
  { shop: 'that has none', made: [] },
])('asks a shop $shop once to make its times', async ({ made }) => {
  // Starts empty in both cases; the fake request below fills it.
  let slots: string[] = [];
  const httppost = vi.fn(() => {
    slots = made;
    return of({});
  });
  // Reads the list at the time of the call, so a reading after the request sees what was made.
  const getBookingSlots = () => of(new QueryResult(slots, {}));
  TestBed.configureTestingModule({
    providers: [
      { provide: BrevaneDataStore, useValue: { httppost } },
      {
        provide: CheckoutService,
        useValue: { getBookingSlots, evaluateBookingSlots: (all: unknown) => all },
      },
    ],
  });
  expect(await lastValueFrom(TestBed.inject(SlotReader).ofMethod.get('33'))).toEqual(made);
  // Matters most for the shop that still has none afterwards: a second empty answer must not lead
  // to another request.
  expect(httppost).toHaveBeenCalledExactlyOnceWith('/api/store/booking-slot/create_all_booking_slots/', {});
});
