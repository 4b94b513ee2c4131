export { BancoDoBrasilPixModel } from './bank/BancoDoBrasilPix.model';
export { OfflinePixModel } from './bank/OfflinePix.model';
export { SantanderPixModel } from './bank/SantanderPix.model';
export { IntegrationPixModel } from './IntegrationPix.model';
export { PaymentPixModel } from './PaymentPix.model';
export { TransactionPixModel } from './TransactionPix.model';
