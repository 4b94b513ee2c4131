/*
 * Holds the settings that decide when a customer's credit is checked, who is told, and on what
 * grounds the customer is approved or rejected. The model for each bureau extends the class,
 * inherits these inputs and adds its login in a second section through `bureauSections`. Most
 * grounds are a switch followed by the limit that belongs to it. Nothing is decided here: the
 * class only describes and carries the settings.
 */
import {
  AbstractModel,
  Attribute,
  BelongsTo,
  HasMany,
  listOf,
  sectionsOf,
  yesOrNo,
  type DisplayColumn,
  type EmailModel,
} from '@qov/core/data';
import { inputs, type JsonLogicRule } from '@qov/core/decorator';
import { REPROVE_AMOUNTS } from './rule-amounts';
import type { TagModel } from './Tag.model';

/**
 * Both the key of the section and the start of its title. For Prime, `bureauSections` yields the
 * section `Integração Financeira`, titled `Integração Financeira - Geral`, followed by `Prime -
 * Login`.
 */
const GENERAL = 'Integração Financeira';
const general = inputs({ displayGroup: GENERAL });

/** Sorted by the numbers of the national statistics office. */
const STATES = 'RO AC AM RR PA AP TO MA PI CE RN PB PE AL SE BA MG ES RJ SP PR SC RS MS MT GO DF'.split(' ');

/**
 * Strings, because they become object keys and the value of `days_of_tolerance`.
 */
const DAYS = ['0', '1', '2', '3', '4', '5', '6', '7', '8', '9', '10', '15', '20', '25', '30'];

/** The form sections of a credit bureau: the one that all have, then the server's login there. */
export const bureauSections = (login: string): DisplayColumn[] =>
  sectionsOf({ name: GENERAL, title: `${GENERAL} - Geral` }, login);

/** The list of one bureau's methods. */
export const BUREAU_LIST = listOf({
  id: 'ID',
  name: 'Nome',
  is_active: { title: 'Ativo', valuePrepareFunction: yesOrNo },
});

/** The settings for checking customers' credit, and the base class of the models for each credit bureau. */
export class FinancialConsultationModel extends AbstractModel {
  /**
   * The annotation `string` is needed. Without it the type would be the literal
   * `'FinancialConsultationMethod'`, and a subclass that sets `'PrimeMethod'` would not compile.
   */
  static override readonly type: string = 'FinancialConsultationMethod';
  static override readonly endpoint = 'financial-consultation/method';
  /**
   * The three mail templates and the blocked tags, by their field names. Subclasses inherit this,
   * so a relationship added to one of them needs its own `include`.
   */
  static override readonly include =
    'admin_template_mail,customer_approved_template_mail,customer_reproved_template_mail,tags_to_be_blocked';
  /**
   * Differs from `BUREAU_LIST` only in the title of the `is_active` column.
   */
  static override readonly smartTableOptions = listOf({
    id: 'ID',
    name: 'Nome',
    is_active: { title: 'Integração Ativa?', valuePrepareFunction: yesOrNo },
  });

  /** Set by the server: the name of the credit bureau. */
  @Attribute() name?: string;

  @general.flag('Ativar Integração') @Attribute() is_active?: boolean;
  @general.flag('Modo TESTE') @Attribute() test_mode?: boolean;

  @general.flag('Consultar somente novos clientes?', {
    placeholder:
      'De acordo com o informado pelo cliente em "assinatura de novos clientes" no formulário de assinatura',
  })
  @Attribute()
  consult_only_new_customers?: boolean;

  @general.choice('Consultar baseado em qual UF?', STATES, {
    placeholder: 'Consultar baseado em qual UF?',
    required: true,
  })
  @Attribute()
  uf?: string;

  /**
   * Turns each number of days into a choice: `'15'` gives `15: '15'`, and only `'0'` gets a longer
   * text, saying that every customer is checked. JavaScript lists whole-number keys in ascending
   * order, so reordering `DAYS` would not reorder the choices.
   */
  @general.choice(
    'Dias de tolerância para consultar mesmo CPF/CNPJ?',
    Object.fromEntries(DAYS.map((days) => [days, days === '0' ? '0 - Consultar todos' : days])),
    { required: true },
  )
  @Attribute()
  days_of_tolerance?: string;

  @general.flag(
    'Substituir as informações fornecidas pelo cliente pelas informações obtidas com a consulta?',
    { value: true },
  )
  @Attribute()
  replace_customers_info?: boolean;

  @general.flag('Avisar cliente caso seja aprovado ou reprovado?', {
    placeholder: 'Um e-mail com as informações mais relevantes pode ser enviado de maneira customizada.',
  })
  @Attribute()
  notify_customers?: boolean;

  @general.relationship('Template de E-mail Aprovado (Cliente)', 'Email')
  @BelongsTo()
  customer_approved_template_mail?: EmailModel | null;

  /**
   * One string with commas between the addresses, not an array.
   */
  @general.text('Emails administrativos que receberão os resultados (separados por ",")', {
    placeholder: 'ana@example.org,bruno@example.org,carla@example.org',
  })
  @Attribute()
  admin_mails?: string;

  @general.relationship('Template de E-mail Reprovado (Cliente)', 'Email')
  @BelongsTo()
  customer_reproved_template_mail?: EmailModel | null;

  @general.relationship('Template de E-mail (Admin)', 'Email')
  @BelongsTo()
  admin_template_mail?: EmailModel | null;

  /**
   * The first of the grounds for rejection. This one needs no limit, since a single debt is
   * enough.
   */
  @general.flag('Reprovar baseado na existência de qualquer débito?')
  @Attribute()
  reprove_based_on_any_debt_occurrence?: boolean;

  /**
   * The companies meant are the `BlockedCompanyModel` records with `is_active` set.
   */
  @general.flag('Reprovar clientes que devem nas empresas monitoradas?')
  @Attribute()
  reprove_based_blocked_companies?: boolean;

  @general.flag('Reprovar clientes com certa quantidade de débitos?')
  @Attribute()
  reprove_based_on_number_of_debts?: boolean;

  /**
   * The limit for the switch above. It is the highest number still tolerated, so with 5 a customer
   * with five debts is within it.
   */
  @general.count('Qual a quantidade máxima de débitos?', { placeholder: '5 =< 5 débitos no nome' })
  @Attribute()
  tolerated_number_of_debts?: number | null;

  @general.flag('Aprovar baseado no SCORE do cliente?') @Attribute() approve_based_on_score?: boolean;

  /**
   * A minimum, unlike the other limits, which are maximums: with 450, higher scores are the better
   * ones.
   */
  @general.count('Qual o SCORE mínimo para aprovar o cliente?', { placeholder: '450 => Score de 450' })
  @Attribute()
  tolerated_score_to_approve?: number | null;

  @general.flag('Aprovar baseado no VALOR TOTAL dos débitos?')
  @Attribute()
  approve_based_on_debts_value?: boolean;

  /**
   * In whole reais, not cents: 1000 means R$ 1.000,00.
   */
  @general.money('Qual o valor máximo tolerado para aprovação?', { placeholder: '1000 => R$ 1.000,00' })
  @Attribute()
  tolerated_value_of_debts?: number | null;

  @general.flag('Aprovar baseado na probabilidade de inadimplência?')
  @Attribute()
  approve_based_on_probability?: boolean;

  /**
   * In percent, not as a fraction: enter 70 for 70%, not 0.7.
   */
  @general.measure('Qual a probabilidade de inadimplência tolerada?', {
    placeholder: '70 => 70% de chance de inadimplência nos proximos meses',
  })
  @Attribute()
  tolerated_propability_of_debts?: number | null;

  /**
   * Works with the tags ticked in `tags_to_be_blocked`, while the next switch concerns the rules
   * that the tags carry themselves.
   */
  @general.flag('Reprovar baseado em tags de empresas?')
  @Attribute()
  reprove_based_on_blocked_tags?: boolean;

  @general.flag('Reprovar baseado em regras de tags?')
  @Attribute()
  reprove_based_on_tag_rules?: boolean;

  @general.ticks('Tags a serem bloqueadas', 'Tag') @HasMany() tags_to_be_blocked?: TagModel[];

  /**
   * A rule for the whole method, apart from the one that each `TagModel` can hold. Both editors
   * share `REPROVE_AMOUNTS` but load their options from different addresses. An empty rule turns
   * this ground off.
   */
  @general.rule('Reprova baseado em regra customizada (Deixe em branco para desativar)', {
    json_logic_options_url: '/api/financial-consultation/method/reprove_options/',
    json_logic_amounts: REPROVE_AMOUNTS,
  })
  @Attribute()
  reprove_custom_logic?: JsonLogicRule | null;

  /**
   * Carried along without an input, so staff don't see it in the form.
   */
  @Attribute() model_type?: string;
}
