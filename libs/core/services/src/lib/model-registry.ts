import { CMS_MODELS } from '@qov/core/cms';
import { CORE_MODELS, type ModelClass } from '@qov/core/data';
import { MEDIA_MODELS } from '@qov/core/media';
import { USER_MODELS } from '@qov/core/users';
import { CATALOG_MODELS, ORDER_MODELS } from '@qov/plugins/store/models';
import { CARRIER_MODELS } from '@qov/plugins/store_carrier_manual';
import { EREDE_MODELS } from '@qov/plugins/store_payment_erede';
import { PIX_MODELS } from '@qov/plugins/store_payment_pix';

let registry: Readonly<Record<string, ModelClass>> | undefined;

/**
 * Which class the app builds for a type that the server names. Each library brings its own rows; they
 * are joined on first use, when every library has loaded, whichever was imported first.
 */
export const registeredModels = () =>
  (registry ??= {
    ...CORE_MODELS,
    ...USER_MODELS,
    ...MEDIA_MODELS,
    ...CMS_MODELS,
    ...CATALOG_MODELS,
    ...ORDER_MODELS,
    ...CARRIER_MODELS,
    ...EREDE_MODELS,
    ...PIX_MODELS,
  });
