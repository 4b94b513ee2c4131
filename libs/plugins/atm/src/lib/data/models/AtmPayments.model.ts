/*
 * Describes the bills paid at kiosks for the back office. The static options give the list its
 * columns, and the decorated fields give the form its inputs. `PAYMENT_TYPES` feeds both the words
 * and the filter of the `type` column, so the two always offer the same kinds.
 */
import { Attribute, wordFor } from '@qov/core/data';
import { AtmLogModel, logList, noted } from './AtmLog.model';

/**
 * The keys are the values held in `type`: `tef` is listed as `TEF`, while null or an unlisted
 * value becomes `--`.
 */
const PAYMENT_TYPES = { tef: 'TEF', pix: 'PIX' };
/**
 * Shared, so that both raw answers get the same ten rows.
 */
const answer = { options: { rows: 10 } };

/** A bill that was paid at a kiosk, with what the gateway and the ERP answered. */
export class AtmPaymentsModel extends AtmLogModel {
  static override readonly type = 'AtmPayments';
  static override readonly endpoint = 'atm/payment';
  static override readonly smartTableOptions = logList({
    id: 'Id',
    totem_uuid: 'Totem UUID',
    type: {
      title: 'Tipo do pagamento',
      valuePrepareFunction: wordFor(PAYMENT_TYPES, '--'),
      filter: { key: 'type', prompt: 'Escolha...', choices: PAYMENT_TYPES },
    },
    payment_status: 'Sts. Gateway/Adquirente',
    integration_status: 'Sts. Integração',
  });

  @noted.text('Valor') @Attribute() amount?: string;
  @noted.text('Identificador do Pagamento (TID/TXID)') @Attribute() payment_id?: string;
  @noted.text('Tipo do pagamento') @Attribute() type?: string;
  @noted.text('Id da Fatura') @Attribute() bill_id?: string;
  @noted.text('CPF/CNPJ do titular') @Attribute() customer_taxvat?: string;
  @noted.text('Status no Gateway/Adquirente') @Attribute() payment_status?: string;
  @noted.text('Status na Integração') @Attribute() integration_status?: string;
  @noted.lines('Retorno do Gateway/Adquirente', answer) @Attribute() payment_response?: string;
  @noted.lines('Retorno da Integração', answer) @Attribute() integration_response?: string;
}
