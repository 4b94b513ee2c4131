import { Attribute, date } from '@qov/core/data';
import { daysOverdue } from './days-overdue';
import { ErpRecordModel } from './erp-record';

/** An entry of a customer's financial statement. */
export class FinancialRecordsModel extends ErpRecordModel {
  static override readonly type = 'FinancialRecords';
  static override readonly endpoint = 'integrator/finance';

  @Attribute() historico?: string;
  @Attribute() fatura!: string;
  @Attribute(date) data_lancamento?: Date;
  @Attribute(date) data_vencimento?: Date;
  /** Kept as the ERP's text: an entry that is not settled may have a date of zeros. */
  @Attribute() data_baixa?: string | null;
  @Attribute() saldo?: number;
  @Attribute() valor?: number;
  @Attribute() cobranca?: string;

  protected get key(): string {
    return this.fatura;
  }

  // This app doesn't use the members below.

  get dias_vencido(): number | undefined {
    return daysOverdue(this.data_vencimento);
  }

  get data_baixa_real(): string | null {
    return this.data_baixa && this.data_baixa !== '0000-00-00' ? this.data_baixa : null;
  }
}
