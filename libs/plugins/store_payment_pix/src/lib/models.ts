/*
 * Maps record types to model classes. Each key repeats the static type of its class, so a further
 * bank needs an entry here.
 */
import type { ModelClass } from '@qov/core/data';
import {
  BancoDoBrasilPixModel,
  IntegrationPixModel,
  OfflinePixModel,
  PaymentPixModel,
  SantanderPixModel,
  TransactionPixModel,
} from './data/models';

export const PIX_MODELS: Record<string, ModelClass> = {
  TransactionPix: TransactionPixModel,
  IntegrationPix: IntegrationPixModel,
  PaymentPix: PaymentPixModel,
  OfflinePix: OfflinePixModel,
  BancoDoBrasilPix: BancoDoBrasilPixModel,
  SantanderPix: SantanderPixModel,
};
