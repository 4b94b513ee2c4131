import type { ModelClass } from '@qov/core/data';
import { FinancialConsultationModel, PrimeModel, TagModel } from './data/models';

/** The check of a customer's credit, for the back office. */
export const CREDIT_MODELS: Record<string, ModelClass> = {
  FinancialConsultationMethod: FinancialConsultationModel,
  PrimeMethod: PrimeModel,
  Tag: TagModel,
};
