/*
 * Checks how slots are grouped by day and how the service tells today from tomorrow. The second
 * test moves a fake clock past midnight while it keeps one service instance.
 */
import { TestBed } from '@angular/core/testing';
import type { BookingSlotModel } from '../models/BookingSlot.model';
import { BookingService } from './booking.service';

/**
 * Months count from 0, so month 4 is May and `slotAt(2, 23)` is 23:00 on 2026-05-02, local time.
 */
const slotAt = (day: number, hour = 0) => ({ day: new Date(2026, 4, day, hour) }) as BookingSlotModel;

describe('BookingService', () => {
  afterEach(() => void vi.useRealTimers());

  it('groups slots by their own day, in the order in which the days come', () => {
    const [first, second, late] = [slotAt(2), slotAt(1), slotAt(2, 23)];
    const days = TestBed.inject(BookingService).groupBookingSlotsByDay([
      first,
      second,
      late,
      {} as BookingSlotModel,
    ]);
    // The date of a group is that of its first slot, so the slot at 23:00 joins without changing
    // it.
    expect(Object.entries(days).map(([key, { date, bookingSlots }]) => [key, date, bookingSlots])).toEqual([
      ['2026-05-02', first.day, [first, late]],
      ['2026-05-01', second.day, [second]],
    ]);
  });

  it('knows today and tomorrow after the app stayed open over midnight', () => {
    vi.useFakeTimers({ now: new Date(2026, 4, 1, 23, 59) });
    const bookings = TestBed.inject(BookingService);
    const asked = () => {
      const { isToday, isTomorrow } = Object.values(bookings.groupBookingSlotsByDay([slotAt(2)]))[0]!;
      return { isToday, isTomorrow };
    };
    expect(asked()).toEqual({ isToday: false, isTomorrow: true });
    // Two minutes later the same slot is today's, so the service must not keep the day of its
    // creation.
    vi.setSystemTime(new Date(2026, 4, 2, 0, 1));
    expect(asked()).toEqual({ isToday: true, isTomorrow: false });
  });
});
