export * from './lib/data/models/FraudConsultation.model';
export * from './lib/data/models/FraudConsultationMethod.model';
