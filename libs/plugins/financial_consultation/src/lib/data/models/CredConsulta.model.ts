/*
 * Adds the login and the query types of one bureau to the shared credit check settings. The
 * endpoint, the included relationships and the general inputs are inherited; only the type name,
 * the list and the sections are replaced.
 */
import { Attribute } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { BUREAU_LIST, bureauSections, FinancialConsultationModel } from './FinancialConsultation.model';

/**
 * Used for the inputs and for the section alike. If the two differed, the inputs would name a
 * group that the form doesn't have.
 */
const LOGIN = 'Cred - Login';
const cred = inputs({ displayGroup: LOGIN });

/**
 * The keys are the values kept in the field. People and companies need separate tables, since the
 * same product has another key for each: Mix Net Score is `287_mix_net_score` here and
 * `288_mix_net_score` below.
 */
const FOR_PEOPLE = {
  '287_mix_net_score': '287 - Mix Net Score',
  '289_mix_net_master': '289 - Mix Net Master',
  '208_restricoes': '208 - Restrições',
  '122_restricoes_risco': '122 - Restrições Risco',
  '122_restricoes_risco_plus': '122 - Restrições Risco Plus',
  '306_pendencias': '306 - Pendencias',
  '291_pendencias_top': '291 - Pendencias Top',
  '302_cheque_plus': '302 - Cheque Plus',
  '312_score_plus': '312 - Score Plus',
  '351_restricoes_essencial': '351 - Restrições Essencial',
};

const FOR_COMPANIES = {
  '288_mix_net_score': '288 - Mix Net Score',
  '290_mix_net_master': '290 - Mix Net Master',
  '230_restricoes_risco': '230 - Restrições Risco',
  '249_restricoes_risco_plus': '249 - Restrições Risco Plus',
  '307_pendencias': '307 - Pendencias',
  '292_pendencias_top': '292 - Pendencias Top',
  '303_cheque_plus': '303 - Cheque Plus',
};

/** The settings for checking customers' credit at the bureau CredConsulta. */
export class CredConsultaModel extends FinancialConsultationModel {
  static override readonly type = 'CredConsultaMethod';
  static override readonly smartTableOptions = BUREAU_LIST;
  static override readonly formSections = () => bureauSections(LOGIN);

  @cred.login('Chave') @Attribute() key?: string;
  @cred.secret('Senha') @Attribute() password?: string;

  @cred.choice('Tipo de consulta para pessoa física', FOR_PEOPLE, { required: true })
  @Attribute()
  consultation_type_pf?: string;

  @cred.choice('Tipo de consulta para pessoa jurídica', FOR_COMPANIES, { required: true })
  @Attribute()
  consultation_type_pj?: string;
}
