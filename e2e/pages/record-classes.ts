import { CMS_MODELS, FORM_MODELS } from '@qov/core/cms';
import { ADMIN_MODELS, type ModelClass } from '@qov/core/data';
import { MEDIA_MODELS } from '@qov/core/media';
import { addModels, type BrevaneDataStore } from '@qov/core/services';
import { CATALOG_MODELS, ORDER_MODELS } from '@qov/plugins/store';
import { CARRIER_MODELS } from '@qov/plugins/store_carrier_manual';
import { EREDE_MODELS } from '@qov/plugins/store_payment_erede';
import { PIX_MODELS } from '@qov/plugins/store_payment_pix';

// These pages can open before the storefront, which makes most of them known, has been loaded.
addModels(ADMIN_MODELS, CMS_MODELS, FORM_MODELS, MEDIA_MODELS, CATALOG_MODELS);
addModels(ORDER_MODELS, CARRIER_MODELS, EREDE_MODELS, PIX_MODELS);

export function recordClass(store: BrevaneDataStore, type: string): ModelClass {
  const model = store.modelOfType(type);
  if (!model) throw new Error(`No records of the type "${type}"`);
  return model;
}
