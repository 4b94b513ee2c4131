/*
 * Maps the type name of a record to its model class.
 */
import type { ModelClass } from '@qov/core/data';
import { StoreCarrierManualModel } from './data/models/StoreCarrierManual.model';

export const CARRIER_MODELS: Record<string, ModelClass> = { StoreCarrierManual: StoreCarrierManualModel };
