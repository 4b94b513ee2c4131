import { AbstractModel, Attribute, BelongsTo, date, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions, type FieldOptions } from '@qov/core/decorator';
import type { UserModel } from '@qov/core/users';
import type { OrderModel } from '@qov/plugins/store';
import type { IntegrationPixModel } from './IntegrationPix.model';

const shown: FieldOptions = { type: 'text', disabled: true };

/** One PIX charge. The server writes it; the back office looks at it. */
export class TransactionPixModel extends AbstractModel {
  static override readonly type: string = 'TransactionPix';
  static override readonly endpoint: string = 'pix/transaction';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: 'ID', type: 'text' },
      txid: { title: 'TXID', type: 'text' },
      status: { title: 'Status', type: 'text' },
    },
  };

  @ExtraOptions({ ...shown, label: 'ID' })
  @Attribute()
  override id!: string;

  @ExtraOptions({ ...shown, label: 'TXID' })
  @Attribute()
  txid!: string;

  @ExtraOptions({ ...shown, label: 'Status' })
  @Attribute()
  status!: string;

  @ExtraOptions({ ...shown, label: 'CPF/CNPJ do Pagador' })
  @Attribute()
  taxvat?: string | null;

  @ExtraOptions({ ...shown, label: 'URL para PIX Dinâmico' })
  @Attribute()
  pix_location?: string | null;

  @ExtraOptions({ ...shown, type: 'textArea', label: 'PIX Copia e Cola', options: { rows: 4 } })
  @Attribute()
  br_code?: string | null;

  @ExtraOptions({ ...shown, label: 'Validade' })
  @Attribute(date)
  expiration_date?: Date | null;

  @ExtraOptions({ ...shown, label: 'Data de Pagamento' })
  @Attribute(date)
  payment_date?: Date | null;

  @ExtraOptions({ ...shown, label: 'Integração' })
  @BelongsTo()
  integration?: IntegrationPixModel | null;

  @ExtraOptions({ ...shown, label: 'Valor' })
  @Attribute()
  amount?: string;

  @ExtraOptions({ ...shown, label: 'Pedido' })
  @BelongsTo()
  order?: OrderModel | null;

  @ExtraOptions({ ...shown, label: 'ID do Boleto/Fatura' })
  @Attribute()
  bill_id?: string | null;

  @ExtraOptions({ ...shown, label: 'Usuário' })
  @BelongsTo()
  user?: UserModel | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
