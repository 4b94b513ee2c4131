/*
 * Holds the settings of a fraud-check service, as a form and a short list. Inputs take their group
 * from `DisplayGroups`, and `formSections` turns that same enum into the groups of one full-width
 * section, so the enum ties an input to its place.
 */
import { AbstractModel, Attribute, date, listOf, type DisplayColumn } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

enum DisplayGroups {
  fraud_consultation_method = 'Integração',
  clearsale_login = 'ClearSale - Login',
}

const method = inputs({ displayGroup: DisplayGroups.fraud_consultation_method });

/** The settings of a service that checks orders for fraud. This app doesn't use it. */
export class FraudConsultationMethodModel extends AbstractModel {
  static override readonly type: string = 'FraudConsultationMethod';
  static override readonly endpoint: string = 'fraud-consultation/method';
  /**
   * `active ?? false` makes a missing flag read "false" in the list instead of "undefined" or
   * "null".
   */
  static override readonly smartTableOptions = listOf({
    id: 'id',
    name: 'Nome',
    is_active: { title: 'Integração Ativa?', valuePrepareFunction: (active) => String(active ?? false) },
  });
  /**
   * A string enum has no reverse entries, so `Object.values` gives just the titles, in order of
   * declaration; a new member adds a group here.
   */
  static override readonly formSections = (): DisplayColumn[] => [
    {
      wrapper_class: 'col-12',
      groups: Object.values(DisplayGroups).map((name) => ({ name, title: name })),
    },
  ];

  @Attribute() override id!: string;

  @method.text('Nome', { placeholder: 'Nome da integração' }) @Attribute() name!: string;
  @method.flag('Ativar Integração', { value: false }) @Attribute() is_active?: boolean;
  @method.flag('Modo de Teste', { value: false }) @Attribute() test_mode?: boolean;

  @method.flag('Reprova automática por suspeita de fraude?', { value: false })
  @Attribute()
  auto_reprove?: boolean;

  @Attribute(date) created?: Date;
  @Attribute() model_type?: string;
}
