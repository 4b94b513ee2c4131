import { AbstractModel, Attribute, date, type DataStore, type RecordData } from '@qov/core/data';
import { daysOverdue } from './days-overdue';

/** A bill that a customer has yet to pay, with the codes to pay it. */
export class UnpaidBillModel extends AbstractModel {
  static override readonly type = 'UnpaidBillViewSet';
  static override readonly endpoint = 'integrator/unpaid_bill';
  static override readonly isReadOnly = true;

  @Attribute() override id!: string;
  @Attribute() fatura?: string;
  @Attribute() customer_name?: string;
  @Attribute() valor?: number;
  @Attribute() valor_inicial?: number;
  @Attribute(date) emissao?: Date;
  @Attribute(date) vencimento?: Date;
  @Attribute() boleto?: string;
  @Attribute() historico?: string;
  @Attribute() bank_code?: string;
  @Attribute() barcode?: string;
  @Attribute() boleto_totem?: string;
  @Attribute() code_fatura?: string;
  /** PIX code to copy and paste. */
  @Attribute() br_code?: string;
  @Attribute() show_boleto?: unknown;

  constructor(service: DataStore, data?: RecordData) {
    super(service, data);
    // Each bill starts with its payment slip shown, whatever the ERP sends.
    this.show_boleto = true;
  }

  // This app doesn't use the members below.

  get dias_vencido(): number | undefined {
    return daysOverdue(this.vencimento);
  }
}
