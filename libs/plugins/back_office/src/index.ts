import { CMS_MODELS, FORM_MODELS } from '@qov/core/cms';
import { ADMIN_MODELS, type ModelClass } from '@qov/core/data';
import { MEDIA_MODELS } from '@qov/core/media';
import { ATM_MODELS } from '@qov/plugins/atm';
import { CREDIT_MODELS } from '@qov/plugins/financial_consultation';
import { INTEGRATOR_MODELS } from '@qov/plugins/integrator';
import { MOBILE_MODELS } from '@qov/plugins/mobile';
import { PROVIDER_MODELS } from '@qov/plugins/provider';
import { REPORT_MODELS } from '@qov/plugins/report';
import { SOCIAL_MODELS } from '@qov/plugins/social_network';
import { CATALOG_MODELS, ORDER_MODELS } from '@qov/plugins/store';
import { CARRIER_MODELS } from '@qov/plugins/store_carrier_manual';
import { EREDE_MODELS } from '@qov/plugins/store_payment_erede';
import { PIX_MODELS } from '@qov/plugins/store_payment_pix';

/** All models of the back office. Its first screen registers them, because customers never need most of them. */
export const BACK_OFFICE_MODELS: Record<string, ModelClass> = {
  ...ADMIN_MODELS,
  ...CMS_MODELS,
  ...FORM_MODELS,
  ...MEDIA_MODELS,
  ...CATALOG_MODELS,
  ...ORDER_MODELS,
  ...CARRIER_MODELS,
  ...EREDE_MODELS,
  ...PIX_MODELS,
  ...SOCIAL_MODELS,
  ...INTEGRATOR_MODELS,
  ...PROVIDER_MODELS,
  ...CREDIT_MODELS,
  ...ATM_MODELS,
  ...MOBILE_MODELS,
  ...REPORT_MODELS,
};
