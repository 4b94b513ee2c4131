/*
 * Describes a PIX charge for a list and a read-only form. All inputs come from one set of defaults
 * that disables them, and the account, the order and the user are requested along with the charge.
 * Those three are imported as types only, so this model doesn't load their classes.
 */
import { AbstractModel, Attribute, BelongsTo, date, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { UserModel } from '@qov/core/users';
import type { OrderModel } from '@qov/plugins/store';
import type { IntegrationPixModel } from './IntegrationPix.model';

/**
 * A field made without these defaults could be edited in the form.
 */
const shown = inputs({ disabled: true });

/** One PIX charge. The server writes it; the back office looks at it. */
export class TransactionPixModel extends AbstractModel {
  static override readonly type: string = 'TransactionPix';
  static override readonly endpoint: string = 'pix/transaction';
  /**
   * Names the three relationships declared below; a renamed one must change here too.
   */
  static override readonly include = 'integration,order,user';
  static override readonly smartTableOptions = listOf({ id: 'ID', txid: 'TXID', status: 'Status' });

  @shown.text('ID') @Attribute() override id!: string;
  @shown.text('TXID') @Attribute() txid!: string;
  @shown.text('Status') @Attribute() status!: string;
  @shown.text('CPF/CNPJ do Pagador') @Attribute() taxvat?: string | null;
  @shown.text('URL para PIX Dinâmico') @Attribute() pix_location?: string | null;
  @shown.lines('PIX Copia e Cola', { options: { rows: 4 } }) @Attribute() br_code?: string | null;
  @shown.text('Validade') @Attribute(date) expiration_date?: Date | null;
  @shown.text('Data de Pagamento') @Attribute(date) payment_date?: Date | null;
  @shown.text('Integração') @BelongsTo() integration?: IntegrationPixModel | null;
  @shown.text('Valor') @Attribute() amount?: string;
  @shown.text('Pedido') @BelongsTo() order?: OrderModel | null;
  @shown.text('ID do Boleto/Fatura') @Attribute() bill_id?: string | null;
  @shown.text('Usuário') @BelongsTo() user?: UserModel | null;

  /**
   * These two have no input, so they are data without a field in the form.
   */
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
