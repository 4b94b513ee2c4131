import { inject, Injectable } from '@angular/core';
import { CurrentDay } from '@qov/core/services';
import { addDays, formatISO, isSameDay } from 'date-fns';
import type { BookingSlotModel } from '../models/BookingSlot.model';

/** The slots of one day. */
export interface BookingDay {
  date: Date;
  isToday: boolean;
  isTomorrow: boolean;
  bookingSlots: BookingSlotModel[];
}

/** Arranges slots by day, as the customer chooses them. */
@Injectable({ providedIn: 'root' })
export class BookingService {
  private readonly day = inject(CurrentDay);

  get today(): Date {
    return this.day.start();
  }

  get tomorrow(): Date {
    return addDays(this.today, 1);
  }

  getISODay(date: Date): string {
    return formatISO(date, { representation: 'date' });
  }

  isToday(date: Date): boolean {
    return isSameDay(date, this.today);
  }

  isTomorrow(date: Date): boolean {
    return isSameDay(date, this.tomorrow);
  }

  /** The days with their slots, by ISO date such as "2026-01-31". Slots without a day are left out. */
  groupBookingSlotsByDay(bookingSlots: BookingSlotModel[]): Record<string, BookingDay> {
    const days: Record<string, BookingDay> = {};
    for (const slot of bookingSlots) {
      const date = slot.day;
      if (!date) continue;
      const day = (days[this.getISODay(date)] ??= {
        date,
        isToday: this.isToday(date),
        isTomorrow: this.isTomorrow(date),
        bookingSlots: [],
      });
      day.bookingSlots.push(slot);
    }
    return days;
  }
}
