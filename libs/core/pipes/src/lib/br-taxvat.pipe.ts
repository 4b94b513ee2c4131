/*
 * Strips a value to its digits and groups them by their number, eleven as a CPF and fourteen as a
 * CNPJ; other lengths stay bare digits.
 */
import { Pipe, type PipeTransform } from '@angular/core';

/** A CPF as 000.000.000-00, a CNPJ as 00.000.000/0000-00. */
@Pipe({ name: 'brTaxvat' })
export class BrTaxvatPipe implements PipeTransform {
  transform<Empty extends null | undefined>(value: string | Empty, _unused?: unknown): string | Empty {
    if (!value) return value;
    return value
      .replace(/\D/g, '')
      .replace(/^(\d{3})(\d{3})(\d{3})(\d{2})$/, '$1.$2.$3-$4')
      .replace(/^(\d{2})(\d{3})(\d{3})(\d{4})(\d{2})$/, '$1.$2.$3/$4-$5');
  }
}
