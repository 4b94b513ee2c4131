import { AbstractModel, Attribute, date, HasMany, listOf } from '@qov/core/data';
import { formatISO } from 'date-fns';
import type { OrderModel } from './Order.model';

/** A delivery or pickup window of a store. Its day and hours read the same in every time zone. */
export class BookingSlotModel extends AbstractModel {
  static override readonly type: string = 'BookingSlot';
  static override readonly endpoint: string = 'store/booking-slot';
  static override readonly smartTableOptions = listOf({
    id: { title: '#', sortDirection: 'desc' },
    time_start: 'Horário Inicial',
    time_end: 'Horário Final',
    allocated: 'Total Agendado',
    max_allowed: 'Máximo de vagas',
    day: {
      title: 'Dia da Vaga',
      type: 'html',
      valuePrepareFunction: (day?: Date | null) => (day ? formatISO(day, { representation: 'date' }) : ''),
    },
  });

  @Attribute() override id!: string;
  @Attribute(date) day!: Date;
  @Attribute() time_start?: string | null;
  @Attribute() time_end?: string | null;
  @Attribute() allocated?: number;
  @Attribute() in_checkout?: number;
  @Attribute() max_allowed?: number;
  /** Minutes before its start from which on the slot cannot be booked any more. */
  @Attribute() safe_time?: number | null;
  @Attribute() is_available?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() warehouse_id?: string;
  @HasMany() orders?: OrderModel[];

  /** The start as milliseconds since the epoch; null without a time. */
  get datetime_start(): number | null {
    return this.at(this.time_start);
  }

  get datetime_end(): number | null {
    return this.at(this.time_end);
  }

  /** Whether it is too late to book the slot. False without a `safe_time`; with one, true if the start is missing. */
  get in_safe_time(): boolean {
    if (this.safe_time === null || this.safe_time === undefined) return false;
    return (this.datetime_start ?? 0) < Date.now() + this.safe_time * 60_000;
  }

  private at(time?: string | null): number | null {
    if (!time || !this.day) return null;
    const [hours, minutes] = time.split(':').map((part) => Number.parseInt(part, 10));
    return new Date(
      this.day.getFullYear(),
      this.day.getMonth(),
      this.day.getDate(),
      hours,
      minutes,
    ).getTime();
  }
}
