import { ERP_TYPES } from './erp.ts';
import { INTEGRATOR_TYPES } from './integrator.ts';
import { PROVIDER_TYPES } from './provider.ts';
import { SERVICE_TYPES } from './services.ts';

/**
 * Records that only superusers can open. Subtypes of a record share its path and its table; `subtype` tells their
 * rows apart.
 */
export const BACK_OFFICE_TYPES = { ...INTEGRATOR_TYPES, ...ERP_TYPES, ...PROVIDER_TYPES, ...SERVICE_TYPES };
