import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { CurrentDay } from '@qov/core/services';
import type { BookingSlotModel } from '@qov/plugins/store';
import { differenceInCalendarDays, formatRelative } from 'date-fns';
import { ptBR } from 'date-fns/locale/pt-BR';
import { hourOf, weekdayOf } from '../../../components/order-facts/slot-time';

/** "Hoje", "Amanhã" or a weekday: staff work on the coming week, and a date would make them count the days. */
export function dayWord(day: Date, today = new Date()): string {
  const distance = differenceInCalendarDays(day, today);
  if (distance === 0) return 'Hoje';
  if (distance === 1) return 'Amanhã';
  // date-fns has words for the past week, such as "ontem". They come with the hour, which is cut off.
  if (distance < 0 && distance > -7)
    return formatRelative(day, today, { locale: ptBR }).replace(/ às .*/, '');
  return weekdayOf(day);
}

/** When the customer expects an order: "Agendamento: Hoje, entre 14h00 e 16h00". */
@Component({
  selector: 'qov-slot-line',
  template: `{{ bare() ? '' : 'Agendamento: ' }}<b>{{ text() }}</b>`,
  styles: `
    :host {
      display: block;
      line-height: 1.35;
    }
    /* A long weekday moves to the next line together with its hours. */
    b {
      display: inline-block;
    }
    b::first-letter {
      text-transform: uppercase;
    }
    :host([bare]) {
      font-size: var(--qov-text-s);
    }
    :host([bare]) b {
      font-weight: inherit;
    }
  `,
})
export class SlotLineComponent {
  private readonly currentDay = inject(CurrentDay);

  readonly slot = input<BookingSlotModel | null>();
  /** Prints the slot's start without its end: the deadline of collectors. */
  readonly start = input(false, { transform: booleanAttribute });
  /** Leaves out the label "Agendamento:". */
  readonly bare = input(false, { transform: booleanAttribute });

  protected readonly text = computed(() => {
    // Called for its signal: `dayWord` has another word after midnight.
    this.currentDay.start();
    const slot = this.slot();
    if (!slot) return '';
    const { day, datetime_start: from, datetime_end: to } = slot;
    if (this.start()) return `${dayWord(day)}\u00a0às\u00a0${hourOf(from)}`;
    return `${dayWord(day)}, entre ${hourOf(from)} e ${hourOf(to)}`;
  });
}
