/*
 * Strips a value to its digits, keeps the first eight and sets a hyphen after the fifth:
 * '01310100' becomes '01310-100'.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/** A postal code as 00000-000. */
@Pipe({ name: 'brPostalCode' })
export class BrPostalCodePipe implements PipeTransform {
  transform<Empty extends null | undefined>(value: string | Empty, _unused?: unknown): string | Empty {
    if (!value) return value;
    return value
      .replace(/\D/g, '')
      .slice(0, 8)
      .replace(/^(\d{5})(\d{3})$/, '$1-$2');
  }
}
