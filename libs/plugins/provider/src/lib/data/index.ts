export * from './models/Condo.model';
export * from './models/PageRedirect.model';
export * from './models/Reseller.model';
export * from './models/UnpaidBill.model';
export * from './models/NumberRange.model';
export * from './models/Street.model';
export * from './models/City.model';
