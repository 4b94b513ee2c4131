export { AtmUnitModel } from './AtmUnit.model';
export { AtmPrintModel } from './AtmPrint.model';
export { AtmPaymentsModel } from './AtmPayments.model';
