/*
 * Builds the demo records for credit checks: the bureaus, the consultations they made, the debts
 * found, and the mails that tell customers the result. Each bureau is a set of shared settings
 * with its own fields spread last, so `is_active: false` in a call replaces the default `true`.
 * `numbered` then turns list position into the id, and records refer to each other by these ids as
 * text: a debt with consultation '2' belongs to the second consultation, and the blocked tags '1'
 * and '2' are the two rows of `Tag`. Inserting or reordering rows therefore silently changes what
 * such references point to.
 */
import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

/** A credit bureau, with the settings that all demo bureaus share. */
const bureau = (subtype: string, name: string, own: Record<string, unknown>) => ({
  subtype,
  name,
  is_active: true,
  test_mode: true,
  uf: 'SP',
  days_of_tolerance: '10',
  replace_customers_info: true,
  notify_customers: true,
  admin_mails: 'credito@example.org',
  admin_template_mail: null,
  customer_approved_template_mail: '2',
  customer_reproved_template_mail: '3',
  reprove_based_on_number_of_debts: true,
  tolerated_number_of_debts: 2,
  reprove_based_on_blocked_tags: true,
  tags_to_be_blocked: ['1', '2'],
  reprove_custom_logic: { AND: [{ '<': [{ var: 'Consultation.score' }, '300'] }] },
  ...own,
});

/**
 * The content is put inside one paragraph as it stands, so callers pass the inner text without its
 * own `<p>`. The order of the calls below matters, because their ids start at 2: approval gets '2'
 * and refusal '3', the ids that `bureau` names as its customer templates. A third mail here would
 * get id 4, which the service seed already gives to its bill mail. The consultations agree with
 * the shared rules: a score of 812 passes the limit of 300, while 274 falls below it, and the
 * refused customer's debts of 184,10 and 1.200,00 add up to the stated 1.384,10.
 */
const email = (code: string, subject: string, content: string) => ({
  code,
  subject,
  email_from: 'loja@example.org',
  content: `<p>${content}</p>`,
});

/** How customers' credit is checked, and what was found. */
export const CREDIT_SEED: Seed = {
  FinancialConsultationMethod: numbered([
    bureau('PrimeMethod', 'Prime', {
      username: 'goiaba',
      password: 'prime-demo',
      cnpj: '22333444000181',
      min_saldo_value_to_warn: 100,
      physical_person_type: 'ACERTA',
      juridic_person_type: 'DEFINE RISCO',
    }),
    bureau('PrimeMethod', 'Prime de Campinas', {
      is_active: false,
      physical_person_type: 'ACERTA ESSENCIAL',
      juridic_person_type: 'SCPC NET PJ',
    }),
    bureau('CredConsultaMethod', 'CredConsulta', {
      key: 'goiaba',
      password: 'cred-demo',
      consultation_type_pf: '122_restricoes_risco_plus',
      consultation_type_pj: '303_cheque_plus',
    }),
    bureau('CredConsultaMethod', 'CredConsulta de Campinas', {
      is_active: false,
      consultation_type_pf: '208_restricoes',
      consultation_type_pj: '307_pendencias',
    }),
    bureau('SophusMethod', 'Sophus', {
      code: '4711',
      password: 'sophus-demo',
      solicitante: 'Rita Moraes',
      consultation_type_pf: '309 - Acerta',
      consultation_type_pj: '622 - Define Negocio',
    }),
    bureau('SophusMethod', 'Sophus de Campinas', {
      is_active: false,
      consultation_type_pf: '310 - Acerta Essencial',
      consultation_type_pj: '622 - Define Negocio',
    }),
  ]),
  Tag: numbered([
    { name: 'Telefonia', slug: 'telefonia', desc: 'Operadoras de telefone', reprove_custom_logic: null },
    { name: 'Bancos', slug: 'bancos', desc: 'Bancos e financeiras', reprove_custom_logic: null },
  ]),
  Consultation: numbered([
    {
      name: 'Prime - 48048',
      order: '5049',
      customer_name: 'Helena Sato',
      customer_document_number: '529.982.247-25',
      customer_document_situation: 'Regular',
      customer_gender: 'F',
      customer_birth_date: '14/08/1986',
      customer_civil_state: 'Casada',
      address_city: 'São Paulo',
      address_uf: 'SP',
      debts_amount: '0,00',
      score: '812',
      percentage: '4',
      cmail_admin_sended: 'true',
      mail_customer_sended: 'true',
      result: 'Aprovado',
      non_debts_resume: 'Nenhuma ocorrência',
    },
    {
      name: 'Prime - 48049',
      order: '5050',
      customer_name: 'Geraldo Pinto',
      customer_document_number: '111.444.777-35',
      customer_document_situation: 'Regular',
      customer_gender: 'M',
      customer_birth_date: '02/11/1958',
      address_city: 'Campinas',
      address_uf: 'SP',
      debts_amount: '1.384,10',
      score: '274',
      percentage: '61',
      cmail_admin_sended: 'true',
      mail_customer_sended: 'true',
      result: 'Reprovado',
      debts_resume: '2 débitos em 2 empresas',
    },
  ]),
  Debt: numbered([
    {
      name: 'Fatura de telefone',
      value: '184,10',
      type: 'Pendência',
      debt_date: '10/12/2024',
      consultation: '2',
      company: '1',
    },
    {
      name: 'Cartão de crédito',
      value: '1.200,00',
      type: 'Protesto',
      debt_date: '05/01/2025',
      consultation: '2',
      company: '2',
    },
  ]),
  BlockedCompany: numbered([
    { name: 'Telefonia Paulista', is_active: true, document_number: '11222333000181', tags: ['1'] },
    { name: 'Banco do Interior', is_active: false, document_number: '11444777000161', tags: ['1', '2'] },
  ]),
  Email: numbered(
    [
      email('credito-aprovado', 'Seu cadastro foi aprovado', 'Boa notícia: seu cadastro foi aprovado.'),
      email('credito-reprovado', 'Sobre o seu cadastro', 'Não foi possível aprovar o seu cadastro.'),
    ],
    2,
  ),
};
