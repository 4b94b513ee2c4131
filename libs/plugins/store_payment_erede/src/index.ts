export * from './lib/data/models/PaymentErede.model';
export * from './lib/models';
