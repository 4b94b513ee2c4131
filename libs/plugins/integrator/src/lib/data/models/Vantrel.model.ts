import { ERPKindModel, erpSections } from './ERPIntegraton.model';

/** How the server reaches the ERP Vantrel, which has only the settings that all ERPs share. */
export class VantrelModel extends ERPKindModel {
  static override readonly type = 'Vantrel';
  static override readonly formSections = () => erpSections();
}
