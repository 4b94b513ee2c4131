/*
 * Names the day of a booking slot relative to today, followed by its hours if both start and end
 * are known. A slot without one of them shows the day alone.
 */
import { Component, computed, inject, input } from '@angular/core';
import { BookingService, type BookingSlotModel } from '@qov/plugins/store';
import { isPast } from 'date-fns';
import { dateOf, hourOf, weekdayOf } from './slot-time';

/** When an order is expected: "Hoje entre 08h00 e 10h00". */
@Component({
  selector: 'qov-booked-time',
  template: `
    @let times = slot();
    <b>{{ day() }}</b>
    @if (times.datetime_start && times.datetime_end) {
      entre {{ hourOf(times.datetime_start) }} e {{ hourOf(times.datetime_end) }}
    }
  `,
})
export class BookedTimeComponent {
  private readonly booking = inject(BookingService);

  readonly slot = input.required<BookingSlotModel>();

  protected readonly day = computed(() => {
    const { day } = this.slot();
    // Comes before isPast, which would already be true for a date at the start of today.
    if (this.booking.isToday(day)) return 'Hoje';
    if (this.booking.isTomorrow(day)) return 'Amanha';
    return isPast(day) ? dateOf(day) : weekdayOf(day);
  });
  protected readonly hourOf = hourOf;
}
