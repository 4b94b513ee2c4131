/*
 * Describes the bills printed at kiosks, as a list and a form of disabled inputs. The words for
 * `type` come from the table that also feeds the paper setting of the kiosk itself.
 */
import { Attribute, wordFor } from '@qov/core/data';
import { AtmLogModel, logList, noted } from './AtmLog.model';
import { PRINT_TYPES } from './AtmUnit.model';

/** A bill that was printed at a kiosk. */
export class AtmPrintModel extends AtmLogModel {
  static override readonly type = 'AtmPrint';
  static override readonly endpoint = 'atm/print';
  static override readonly smartTableOptions = logList({
    id: 'Id',
    totem_uuid: 'Totem UUID',
    type: {
      title: 'Tipo da Impressão',
      valuePrepareFunction: wordFor(PRINT_TYPES, '--'),
      filter: { key: 'type', prompt: 'Escolha...', choices: PRINT_TYPES },
    },
  });

  /**
   * A plain text input without the word table: only the list turns `thermal` into `Térmico
   * (80mm)`.
   */
  @noted.text('Tipo da impressão') @Attribute() type?: string;
  @noted.text('Id da Fatura') @Attribute() bill_id?: string;
  @noted.text('CPF/CNPJ do titular') @Attribute() customer_taxvat?: string;
}
