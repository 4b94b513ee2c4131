import { AbstractModel, Attribute, date, sectionsOf, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions, type FieldOptions } from '@qov/core/decorator';
import type { FraudConsultationMethodModel } from './FraudConsultationMethod.model';

enum DisplayGroups {
  fraud_consultation = 'Consulta',
}

const answered: FieldOptions = {
  type: 'text',
  disabled: true,
  displayGroup: DisplayGroups.fraud_consultation,
};

/** A fraud-check service's answer about an order. This app doesn't use it. */
export class FraudConsultationModel extends AbstractModel {
  static override readonly type: string = 'FraudConsultation';
  static override readonly endpoint: string = 'fraud-consultation/consultation';
  static override readonly include: string | null = 'consultation_method';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    actions: { add: false, edit: true, delete: true },
    columns: {
      id: { title: 'id', type: 'text' },
      identifier: { title: 'identificador', type: 'text' },
      result: { title: 'Situação', type: 'text' },
      score: { title: 'Score', type: 'text' },
    },
  };
  static override readonly formSections = () => sectionsOf(DisplayGroups.fraud_consultation);

  @Attribute() override id!: string;

  @ExtraOptions({ ...answered, label: 'Identificador da consulta' })
  @Attribute()
  identifier?: string;

  @Attribute() consultation_method?: FraudConsultationMethodModel | null;

  @ExtraOptions({ ...answered, label: 'Método da consulta' })
  @Attribute()
  method_name?: string;

  @ExtraOptions({ ...answered, label: 'Score' })
  @Attribute()
  score?: string;

  @ExtraOptions({ ...answered, label: 'Situação' })
  @Attribute()
  result!: string;

  @ExtraOptions({ ...answered, label: 'Resposta' })
  @Attribute()
  message?: string;

  @Attribute(date) created?: Date;
}
