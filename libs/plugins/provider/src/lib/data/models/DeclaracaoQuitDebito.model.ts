import { Attribute } from '@qov/core/data';
import { ErpRecordModel } from './erp-record';

/** The yearly statement that a customer owes nothing. */
export class DeclaracaoQuitDebitoModel extends ErpRecordModel {
  static override readonly type = 'DeclaracaoQuitDebito';
  static override readonly endpoint = 'integrator/finance';

  @Attribute() ano!: string;
  @Attribute() total?: string;
  @Attribute() url?: string;

  protected get key(): string {
    return this.ano;
  }
}
