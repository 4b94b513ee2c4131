import { AbstractModel, Attribute, date, type DisplayColumn, type SmartTableOptions } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';

enum DisplayGroups {
  fraud_consultation_method = 'Integração',
  clearsale_login = 'ClearSale - Login',
}

/** The settings of a service that checks orders for fraud. This app doesn't use it. */
export class FraudConsultationMethodModel extends AbstractModel {
  static override readonly type: string = 'FraudConsultationMethod';
  static override readonly endpoint: string = 'fraud-consultation/method';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: 'id', type: 'text' },
      name: { title: 'Nome', type: 'text' },
      is_active: {
        title: 'Integração Ativa?',
        type: 'text',
        valuePrepareFunction: (active) => String(active ?? false),
      },
    },
  };
  static override readonly formSections = (): DisplayColumn[] => [
    {
      wrapper_class: 'col-12',
      groups: Object.values(DisplayGroups).map((name) => ({ name, title: name })),
    },
  ];

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Nome',
    placeholder: 'Nome da integração',
    displayGroup: DisplayGroups.fraud_consultation_method,
  })
  @Attribute()
  name!: string;

  @ExtraOptions({
    type: 'switch',
    label: 'Ativar Integração',
    value: false,
    displayGroup: DisplayGroups.fraud_consultation_method,
  })
  @Attribute()
  is_active?: boolean;

  @ExtraOptions({
    type: 'switch',
    label: 'Modo de Teste',
    value: false,
    displayGroup: DisplayGroups.fraud_consultation_method,
  })
  @Attribute()
  test_mode?: boolean;

  @ExtraOptions({
    type: 'switch',
    label: 'Reprova automática por suspeita de fraude?',
    value: false,
    displayGroup: DisplayGroups.fraud_consultation_method,
  })
  @Attribute()
  auto_reprove?: boolean;

  @Attribute(date) created?: Date;
  @Attribute() model_type?: string;
}
