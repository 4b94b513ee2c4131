import type { Seed } from '../../world.ts';
import { CREDIT_SEED } from './credit.ts';
import { ERP_SEED } from './erp.ts';
import { INTEGRATOR_SEED } from './integrator.ts';
import { PROVIDER_SEED } from './provider.ts';
import { SERVICE_SEED } from './services.ts';

/** The demo shop also sells internet access: most of these records belong to that business. */
export const BACK_OFFICE_SEEDS: Seed[] = [
  INTEGRATOR_SEED,
  ERP_SEED,
  PROVIDER_SEED,
  CREDIT_SEED,
  SERVICE_SEED,
];
