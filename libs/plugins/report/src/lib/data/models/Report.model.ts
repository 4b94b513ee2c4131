/*
 * Describes an order for a report: what to report on, for which period, how often, in which format
 * and to whom it is sent. The form offers the codes of `TYPES` and `REPEATS`, while the list
 * passes the same codes through `listed`, with wording of its own. The two dates use a separate
 * set of inputs, whose condition depends on the value of `repeat`.
 */
import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  dayEnd,
  dayStart,
  listOf,
  wordFor,
  yesOrNo,
} from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { MediaModel } from '@qov/core/media';

const report = inputs();

/**
 * The keys are the codes kept in `type`, and the words are only for display. A type added here
 * reaches the list too, through the spread below.
 */
const TYPES = {
  store_report: 'Relatório da Loja (Provider)',
  order_report: 'Relatório de Compras (Market)',
  reseller_report: 'Relatório de Revendedores',
  all_users: 'Relatório de Usuários Cadastrados',
  mobile_report: 'Relatório de Recargas de Celular',
  items_fix_report: 'Relatório de Ajustes de Produtos',
  transaction_report: 'Relatório de Transações Financeiras',
  abandoned_cart_report: 'Relatório de Carrinhos Abandonados',
  active_product_report: 'Relatório de Produtos Ativos',
  sold_product_report: 'Relatório de Produtos Vendidos',
  abandoned_product_report: 'Relatório de Produtos Abandonados',
  financial_consultation_report: 'Relatório de Consultas Financeiras',
  lead_report: 'Relatório de leads',
};

/**
 * The spread has to come first, so that the entries after it win: `reseller_report` reads
 * "Relatório de Revendedores" in the form and "Relatório de Revendedor" in the list.
 */
const LISTED_TYPES = {
  ...TYPES,
  reseller_report: 'Relatório de Revendedor',
  transaction_report: 'Relatório de Transações',
  lead_report: 'Relatório de Leads',
};

const REPEATS = {
  never: 'Nunca Repetir',
  every_day: 'Todos os Dias - 23h',
  every_week: 'Todas as Semanas - Domingo as 23h',
  every_month: 'Todos os Meses - Dia 1 a meia-noite',
};

/**
 * Nothing is spread here, so a code added to `REPEATS` must be added here as well, or the list
 * shows "Undefined" for it.
 */
const LISTED_REPEATS = {
  never: 'Nunca Repetir',
  every_day: 'Todos os Dias - Meia Noite',
  every_week: 'Todas as Semanas - Domingo',
  every_month: 'Todos os Meses - Dia 1',
};

/**
 * Builds the function for a column once and reuses it for its cells. An empty value is caught
 * before the lookup: null gives an empty cell, whereas an unknown code gives "Undefined".
 */
const listed = (words: Record<string, string>) => {
  const read = wordFor(words, 'Undefined');
  return (value: unknown) => (value ? read(value) : '');
};

/** Inputs for the report's period. They are shown only for a report that is made once. */
const period = inputs({
  conditional: { '==': [{ var: 'repeat' }, 'never'] },
  // The time when the app was started, not when this file was loaded on demand.
  value: new Date(performance.timeOrigin).toISOString(),
});

/** A report that the server makes, once or again and again, and sends by e-mail. */
export class ReportModel extends AbstractModel {
  static override readonly type = 'Report';
  static override readonly endpoint = 'reports/report';
  static override readonly smartTableOptions = listOf({
    is_active: { title: 'Ativo', valuePrepareFunction: yesOrNo },
    type: { title: 'Tipo', valuePrepareFunction: listed(LISTED_TYPES) },
    repeat: { title: 'Recorrência', valuePrepareFunction: listed(LISTED_REPEATS) },
    result: { title: 'Resultado', type: 'html' },
  });

  @Attribute() override id!: string;
  @report.flag('Ativo', { value: true }) @Attribute() is_active?: boolean;

  @report.choice('Tipo', TYPES, { value: 'store_report', required: true })
  @Attribute()
  type!: string;

  @report.text('Email', { placeholder: 'Email que irá receber o relatório', required: true })
  @Attribute()
  mail_recipients!: string;

  /**
   * The default `never` is also the code that the condition of `period` compares with, so a new
   * report starts with its dates shown. Renaming the code means changing both places.
   */
  @report.choice('Recorrência', REPEATS, { value: 'never', required: true })
  @Attribute()
  repeat!: string;

  @report.choice(
    'Formato do Arquivo',
    { csv: 'CSV', xlsx: 'XLSX (Excel)' },
    { value: 'xlsx', required: true },
  )
  @Attribute()
  file_format!: string;

  @period.date('Data Inicial', { write: dayStart }) @Attribute() result_from?: string;
  @period.date('Data Final', { write: dayEnd }) @Attribute() result_to?: string;
  @report.code('Extra Data') @Attribute() extra_data?: string | null;

  @Attribute() finished_at?: string | null;
  /** A text in HTML about the report's outcome. */
  @Attribute() result?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  /** The finished report as a file. */
  @BelongsTo() report?: MediaModel | null;
}
