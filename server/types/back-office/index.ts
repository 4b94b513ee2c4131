import { ERP_TYPES } from './erp.ts';
import { INTEGRATOR_TYPES } from './integrator.ts';
import { PROVIDER_TYPES } from './provider.ts';
import { SERVICE_TYPES } from './services.ts';

/**
 * Records that only superusers open. Kinds of one record share its path, and so its table: their rows name
 * theirs as `subtype`.
 */
export const BACK_OFFICE_TYPES = { ...INTEGRATOR_TYPES, ...ERP_TYPES, ...PROVIDER_TYPES, ...SERVICE_TYPES };
