/*
 * Describes one answer of a fraud check as a record that staff can open but not fill in: its
 * inputs come from a single `inputs` call that disables them and puts them in one group. The list
 * offers edit and delete but no add. The method's own record is included under
 * `consultation_method`, next to a plain `method_name`.
 */
import { AbstractModel, Attribute, date, listOf, sectionsOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { FraudConsultationMethodModel } from './FraudConsultationMethod.model';

/**
 * Names both the group of the inputs and the form's section, so the two stay the same text.
 */
const ANSWER = 'Consulta';
const answered = inputs({ displayGroup: ANSWER, disabled: true });

/** A fraud-check service's answer about an order. This app doesn't use it. */
export class FraudConsultationModel extends AbstractModel {
  static override readonly type: string = 'FraudConsultation';
  static override readonly endpoint: string = 'fraud-consultation/consultation';
  static override readonly include: string | null = 'consultation_method';
  static override readonly smartTableOptions = listOf(
    { id: 'id', identifier: 'identificador', result: 'Situação', score: 'Score' },
    { actions: { add: false, edit: true, delete: true } },
  );
  static override readonly formSections = () => sectionsOf(ANSWER);

  @Attribute() override id!: string;

  @answered.text('Identificador da consulta') @Attribute() identifier?: string;

  @Attribute() consultation_method?: FraudConsultationMethodModel | null;

  @answered.text('Método da consulta') @Attribute() method_name?: string;
  @answered.text('Score') @Attribute() score?: string;
  @answered.text('Situação') @Attribute() result!: string;
  @answered.text('Resposta') @Attribute() message?: string;

  @Attribute(date) created?: Date;
}
