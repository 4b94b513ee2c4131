import type { Seed } from '../../world.ts';
import { numbered } from './numbered.ts';

/** A credit bureau, with the rules that all of them have. */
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

const email = (code: string, subject: string, content: string) => ({
  code,
  subject,
  email_from: 'loja@example.org',
  content: `<p>${content}</p>`,
});

export const SERVICE_SEED: Seed = {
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
  ]),
  Tag: numbered([
    { name: 'Telefonia', slug: 'telefonia', desc: 'Operadoras de telefone', reprove_custom_logic: null },
    { name: 'Bancos', slug: 'bancos', desc: 'Bancos e financeiras', reprove_custom_logic: null },
  ]),
  Email: numbered(
    [
      email('credito-aprovado', 'Seu cadastro foi aprovado', 'Boa notícia: seu cadastro foi aprovado.'),
      email('credito-reprovado', 'Sobre o seu cadastro', 'Não foi possível aprovar o seu cadastro.'),
    ],
    2,
  ),
};
