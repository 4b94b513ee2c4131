import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { BookingService, type BookingSlotModel } from '@qov/plugins/store';
import { format, isPast, isYesterday } from 'date-fns';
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
  styles: `
    :host {
      display: block;
    }
    /* Weekdays are written small. */
    :host::first-letter {
      text-transform: uppercase;
    }
    :host([dated]) b {
      display: block;
    }
  `,
})
export class BookedTimeComponent {
  private readonly booking = inject(BookingService);

  readonly slot = input.required<BookingSlotModel>();
  /** Days before yesterday or after tomorrow show as a full date, for orders that may be long past. */
  readonly dated = input(false, { transform: booleanAttribute });

  protected readonly day = computed(() => {
    const { day } = this.slot();
    if (this.booking.isToday(day)) return 'Hoje';
    if (this.booking.isTomorrow(day)) return 'Amanhã';
    if (this.dated()) return isYesterday(day) ? 'Ontem' : format(day, 'dd/MM/yyyy');
    return isPast(day) ? dateOf(day) : weekdayOf(day);
  });
  protected readonly hourOf = hourOf;
}
