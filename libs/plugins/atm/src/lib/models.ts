import type { ModelClass } from '@qov/core/data';
import { AtmPaymentsModel, AtmPrintModel, AtmUnitModel } from './data/models';

/** Self-service kiosks, what they printed and what was paid there, for the back office. */
export const ATM_MODELS: Record<string, ModelClass> = {
  AtmUnit: AtmUnitModel,
  AtmPrint: AtmPrintModel,
  AtmPayments: AtmPaymentsModel,
};
