import {
  AbstractModel,
  Attribute,
  BelongsTo,
  HasMany,
  listOf,
  sectionsOf,
  type DisplayColumn,
} from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { PaymentMethodModel } from '@qov/plugins/store';
import type { IntegrationPixMethodModel } from './IntegrationPixMethod.model';

const GENERAL = 'Integração ERP';
const PAYMENT = 'Configurações de Pagamento';
const general = inputs({ displayGroup: GENERAL });
const payment = inputs({ displayGroup: PAYMENT });

/** The form sections for one ERP: those that all have, then its own. */
export const erpSections = (...own: string[]): DisplayColumn[] =>
  sectionsOf(
    { name: GENERAL, title: `${GENERAL} - Geral` },
    { name: PAYMENT, title: '', card_wrapper: false },
    ...own,
  );

/** The columns of a list of one ERP's integrations. */
export const ID_AND_NAME = listOf({ id: 'ID', name: 'Nome' });

/**
 * The settings of the server's connection to an ERP (management system), and the base class of the models for
 * each ERP.
 */
export class ERPIntegrationModel extends AbstractModel {
  static override readonly type: string = 'Integration';
  static override readonly endpoint = 'integrator/integration';
  static override readonly include = 'pix_integration_methods,pix_fallback_method';
  static override readonly smartTableOptions = listOf({
    id: '#ID',
    name: 'Nome',
    description: 'Descrição',
    is_active: { title: 'Ativo', valuePrepareFunction: (active) => (active === true ? '>> SIM <<' : 'Não') },
  });

  @Attribute() override id!: string;
  @Attribute() model_type?: string;
  /** Set by the server: the name of the ERP. */
  @Attribute() name?: string;

  @general.flag('Ativo', { wrapper_class: 'col-4' }) @Attribute() is_active?: boolean;

  @general.text('Descrição ERP', { wrapper_class: 'col-6', required: true })
  @Attribute()
  description?: string | null;

  @general.flag('Permitir conexão insegura', { wrapper_class: 'col-4' })
  @Attribute()
  allow_insecure_requests?: boolean;

  @general.flag('Enviar razão social da empresa como nome', { wrapper_class: 'col-4' })
  @Attribute()
  company_name_as_name?: boolean;

  @general.flag('Ignorar checagem de usuário na integração', { wrapper_class: 'col-4' })
  @Attribute()
  ignore_if_user_exists_on_integration?: boolean;

  @general.choice(
    'Procedimento para Pedidos Migração',
    { order: 'Criar Pedido/Prospecto', issue: 'Criar Chamado/Atendimento', ignore: 'Ignorar' },
    { wrapper_class: 'col-12' },
  )
  @Attribute()
  migration_procedure?: 'order' | 'issue' | 'ignore' | null;

  @general.relationship('Método PIX Fallback', 'PaymentMethod', { wrapper_class: 'col-12' })
  @BelongsTo()
  pix_fallback_method?: PaymentMethodModel | null;

  @payment.rows('Métodos Pix', 'IntegrationPixMethod', { smart_table_mode: 'external' })
  @HasMany()
  pix_integration_methods?: IntegrationPixMethodModel[];

  @general.flag('Enviar Rollbar para todos os erros?', { wrapper_class: 'col-2' })
  @Attribute()
  aways_trigger_rollbar?: boolean;

  @general.flag('Enviar Emails para todos os erros?', { wrapper_class: 'col-2' })
  @Attribute()
  send_errors_to_email?: boolean;

  @general.text('Emails para receber erros', { wrapper_class: 'col-8', required: true })
  @Attribute()
  emails?: string;

  override toString(): string {
    return `(${this.id}) ${this.description ?? this.name ?? ''}`;
  }
}

/** The fields that the models of most ERPs share, and plain `ERPIntegrationModel` records don't have. */
export abstract class ERPKindModel extends ERPIntegrationModel {
  static override readonly smartTableOptions = ID_AND_NAME;

  // This app doesn't use the members below.

  get modelType(): this {
    return this;
  }
}
