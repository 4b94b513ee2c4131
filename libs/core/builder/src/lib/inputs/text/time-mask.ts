import type { TextMask } from './mask';

/** A time of day with minutes and, in some fields, seconds. It may be typed as "8:30", "0830" or "08:30:00". */
export class TimeMask implements TextMask {
  readonly inputMode = 'numeric';

  /** @param parts 2 for hours and minutes, 3 with seconds */
  constructor(private readonly parts: number) {}

  layOut(text: string): string {
    const typed = text.replace(/^\D+/, '').split(/\D+/);
    return typed
      .flatMap((digits) => digits.match(/\d\d?/g) ?? [''])
      .slice(0, this.parts)
      .join(':');
  }

  read(text: string): string {
    if (!this.isWhole(text)) return text;
    const typed = text.split(':').map((part) => part.padStart(2, '0'));
    return [...typed, '00'].slice(0, this.parts).join(':');
  }

  isWhole(text: string): boolean {
    return /^([01]?\d|2[0-3])(:[0-5]\d){1,2}$/.test(text);
  }
}
