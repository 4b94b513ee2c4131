/*
 * Describes a bank record: its endpoint, its list columns and the form inputs for code, name and
 * extra data. The code is held as a number and padded to three digits only for display, in the
 * list and in `toString`.
 */
import { AbstractModel, Attribute, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

const bank = inputs();

/**
 * A number has no leading zeros, so 1 is shown as `001`, while 341 stays `341`. A missing code,
 * and also 0, gives an empty string.
 */
const threeDigits = (code: unknown) => (code ? String(code).padStart(3, '0') : '');

/** A bank with the number under which Brazil's payment system knows it. */
export class BankModel extends AbstractModel {
  static override readonly type: string = 'Bank';
  static override readonly endpoint: string = 'store/bank';
  static override readonly smartTableOptions = listOf({
    code: { title: 'Código', valuePrepareFunction: threeDigits },
    name: 'Nome',
  });

  @Attribute() override id!: string;

  @bank.number('Código', { required: true }) @Attribute() code!: number;
  @bank.text('Nome', { required: true }) @Attribute() name!: string;

  @bank.code('Extra Data', { element_class: 'small', options: { language: 'json' } })
  @Attribute()
  extra_data?: Record<string, unknown> | null;

  @Attribute() internal_bank_code?: string | null;

  override toString(): string {
    // For code 1 the second part is `(001)`; a missing code is passed on as it is, which avoids
    // empty brackets.
    return this.textFrom(this.name, this.code && `(${threeDigits(this.code)})`);
  }
}
