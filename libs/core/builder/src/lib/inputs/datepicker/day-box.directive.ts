import { Directive, ElementRef, inject } from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';
import { formatISO, isValid, parseISO } from 'date-fns';

const DAY = /^\d{4}-\d{2}-\d{2}$/;

/** Binds the browser's date box to a control. Picking a day changes the day only: the time stays. */
@Directive({
  selector: '[qovDayBox]',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: DayBoxDirective, multi: true }],
  host: { '(input)': 'pick()', '(blur)': 'leave()' },
})
export class DayBoxDirective implements ControlValueAccessor {
  private readonly box = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  /** The last value that the form has written. The box itself reads empty while another day is being typed. */
  private held: unknown;
  private tell = (_value: unknown): void => undefined;
  protected leave = (): void => undefined;

  writeValue(value: unknown): void {
    this.held = value;
    this.box.value = dayOf(value);
  }

  registerOnChange(tell: (value: unknown) => void): void {
    this.tell = tell;
  }

  registerOnTouched(leave: () => void): void {
    this.leave = leave;
  }

  protected pick(): void {
    const { value: day } = this.box;
    if (day && day === dayOf(this.held)) this.tell(this.held);
    else this.tell(day ? withDay(this.held, day) : null);
  }
}

/** Records hold dates or their text. One without a time is a local day. */
function dateOf(value: unknown): Date | null {
  const date = typeof value === 'string' ? parseISO(value) : value;
  return date instanceof Date && isValid(date) ? date : null;
}

function dayOf(value: unknown): string {
  const date = dateOf(value);
  return date ? formatISO(date, { representation: 'date' }) : '';
}

function withDay(held: unknown, day: string): Date | string {
  if (typeof held === 'string' && DAY.test(held)) return day;
  const [year, month, date] = day.split('-').map(Number);
  const picked = new Date(dateOf(held) ?? new Date(2000, 0, 1));
  picked.setFullYear(year!, month! - 1, date);
  return picked;
}
