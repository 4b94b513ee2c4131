/*
 * Turns raw values into display text, or into whole numbers, for templates. The pipes are pure:
 * Angular calls `transform` again only when an argument changes.
 */
import { Pipe, type PipeTransform } from '@angular/core';

@Pipe({ name: 'capitalize' })
export class CapitalizePipe implements PipeTransform {
  transform<T extends string | null | undefined>(text: T): T | string {
    // Empty text, null and undefined come back as they are.
    return text ? text.charAt(0).toUpperCase() + text.slice(1).toLowerCase() : text;
  }
}

/** "1 order", "2 orders". `pluralLabel` is for words whose plural is not just an added "s". */
@Pipe({ name: 'plural' })
export class PluralPipe implements PipeTransform {
  transform(count: number | null | undefined, label: string, pluralLabel?: string): string {
    const number = count ?? 0;
    // `||` and not `??`: an empty `pluralLabel` also falls back to the added "s".
    return `${number} ${number === 1 ? label : pluralLabel || `${label}s`}`;
  }
}

@Pipe({ name: 'round' })
export class RoundPipe implements PipeTransform {
  transform(number: number): number {
    // Halves go up: 2.5 gives 3, but -2.5 gives -2.
    return Math.round(number);
  }
}

/** Seconds as minutes and seconds. */
@Pipe({ name: 'timing' })
export class TimingPipe implements PipeTransform {
  transform(time: number | null | undefined): string {
    const seconds = Math.floor(time ?? 0);
    // Minutes do not wrap into hours: 754 gives "12:34", and 3600 gives "60:00".
    return [seconds / 60, seconds % 60].map((part) => String(Math.floor(part)).padStart(2, '0')).join(':');
  }
}
