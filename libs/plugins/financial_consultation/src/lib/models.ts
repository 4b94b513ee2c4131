import type { ModelClass } from '@qov/core/data';
import {
  BlockedCompanyModel,
  ConsultationModel,
  CredConsultaModel,
  DebtModel,
  FinancialConsultationModel,
  PrimeModel,
  SophusModel,
  TagModel,
} from './data/models';

/** The check of a customer's credit, for the back office. */
export const CREDIT_MODELS: Record<string, ModelClass> = {
  BlockedCompany: BlockedCompanyModel,
  Consultation: ConsultationModel,
  CredConsultaMethod: CredConsultaModel,
  Debt: DebtModel,
  FinancialConsultationMethod: FinancialConsultationModel,
  PrimeMethod: PrimeModel,
  SophusMethod: SophusModel,
  Tag: TagModel,
};
