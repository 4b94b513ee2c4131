export { BlockedCompanyModel } from './BlockedCompany.model';
export { ConsultationModel } from './Consultation.model';
export { CredConsultaModel } from './CredConsulta.model';
export { DebtModel } from './Debt.model';
export { FinancialConsultationModel } from './FinancialConsultation.model';
export { PrimeModel } from './Prime.model';
export { SophusModel } from './Sophus.model';
export { TagModel } from './Tag.model';
