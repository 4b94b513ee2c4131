export { FinancialConsultationModel } from './FinancialConsultation.model';
export { PrimeModel } from './Prime.model';
export { TagModel } from './Tag.model';
