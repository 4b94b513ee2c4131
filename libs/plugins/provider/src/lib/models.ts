import type { ModelClass } from '@qov/core/data';
import { ERP_MODELS } from './data/erp-models';
import { CoverageModel } from './data/models/coverages/Coverage.model';
import { OzmapModel } from './data/models/coverages/Ozmap.model';

/** An internet provider's places, offers and customers, for the back office. */
export const PROVIDER_MODELS: Record<string, ModelClass> = {
  ...ERP_MODELS,
  Coverage: CoverageModel,
  Ozmap: OzmapModel,
};
