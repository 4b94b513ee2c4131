/*
 * Maps the record type to its model class.
 */
import type { ModelClass } from '@qov/core/data';
import { PaymentEredeModel } from './data/models/PaymentErede.model';

export const EREDE_MODELS: Record<string, ModelClass> = { PaymentErede: PaymentEredeModel };
