import { ERPKindModel, erpSections } from './ERPIntegraton.model';

/** An ERP that needs no settings beyond those of all. */
export class VantrelModel extends ERPKindModel {
  static override readonly type = 'Vantrel';
  static override readonly formSections = () => erpSections();
}
