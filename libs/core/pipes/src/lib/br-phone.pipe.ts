/*
 * Strips all but the digits of a phone number and groups them again for display.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/** A landline number as (00) 0000-0000, a longer one as (00) 00000-0000. */
@Pipe({ name: 'brPhone' })
export class BrPhonePipe implements PipeTransform {
  transform<Empty extends null | undefined>(value: string | Empty, _unused?: unknown): string | Empty {
    if (!value) return value;
    // Separators go first, because both patterns count adjacent digits.
    return value
      .replace(/\D/g, '')
      .replace(/^(\d{2})(\d{4})(\d{4})$/, '($1) $2-$3')
      .replace(/^(\d{2})(\d{5})(\d{4})/, '($1) $2-$3');
  }
}
