import { Attribute, date } from '@qov/core/data';
import { ErpRecordModel } from './erp-record';

/** A customer's electronic invoice. */
export class NFeModel extends ErpRecordModel {
  static override readonly type = 'NFe';
  static override readonly endpoint = 'integrator/finance';

  @Attribute() codigo!: string;
  @Attribute() codtnf?: string;
  @Attribute(date) data_lancamento?: Date;
  @Attribute() empresa?: string;
  @Attribute() identificacao?: number;
  @Attribute() link_pdf?: string;
  @Attribute() modelo?: string;
  @Attribute() numero_nf?: string;
  @Attribute() permite_email?: string;
  @Attribute() protocolo_nf?: string;
  @Attribute() valor_nf?: number;
  @Attribute() xml?: string;
  @Attribute() link_xml?: string;

  protected get key(): string {
    return this.codigo;
  }
}
