export * from './lib/data/models/StoreCarrierManual.model';
export * from './lib/models';
