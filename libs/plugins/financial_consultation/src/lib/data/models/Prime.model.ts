/*
 * Adds Prime's login, balance warning and query types to the settings that every bureau shares.
 * `LOGIN` joins these inputs to the second section of the form, after the inherited one.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { BUREAU_LIST, bureauSections, FinancialConsultationModel } from './FinancialConsultation.model';

const LOGIN = 'Prime - Login';
const prime = inputs({ displayGroup: LOGIN });

/** The settings for checking customers' credit at the bureau Prime. */
export class PrimeModel extends FinancialConsultationModel {
  /**
   * The server's name for this kind of method, which differs from the class name.
   */
  static override readonly type = 'PrimeMethod';
  static override readonly smartTableOptions = BUREAU_LIST;
  static override readonly formSections = () => bureauSections(LOGIN);

  @prime.login('Username') @Attribute() username?: string;
  @prime.secret('Senha') @Attribute() password?: string;
  @prime.text('CNPJ Cadastrado') @Attribute() cnpj?: string;

  /**
   * In reais: with 100, the warning is due once the balance falls below R$ 100,00.
   */
  @prime.money('Qual o valor mínimo de saldo para enviar aviso de recarga?', {
    placeholder: '100 => Quando o saldo ficar abaixo de R$100,00 será disparado e-mails de alerta.',
  })
  @Attribute()
  min_saldo_value_to_warn?: number | null;

  /**
   * A plain list without separate keys, so rewording an entry also changes the value that is sent.
   */
  @prime.choice(
    'Tipo de consulta para pessoa física',
    ['ACERTA', 'ACERTA COMPLETO', 'ACERTA ESSENCIAL', 'SCPC NET PF'],
    { required: true },
  )
  @Attribute()
  physical_person_type?: string;

  @prime.choice('Tipo de consulta para pessoa jurídica', ['DEFINE NEGOCIO', 'DEFINE RISCO', 'SCPC NET PJ'], {
    required: true,
  })
  @Attribute()
  juridic_person_type?: string;
}
