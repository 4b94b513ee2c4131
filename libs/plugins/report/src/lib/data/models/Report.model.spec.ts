/*
 * Checks the list's words for stored codes: they may differ from the form's, an unknown code reads
 * "Undefined", and a missing one leaves the cell empty.
 */
import { ReportModel } from './Report.model';

it.each([
  { column: 'type', value: 'reseller_report', shown: 'Relatório de Revendedor' },
  { column: 'type', value: 'all_users', shown: 'Relatório de Usuários Cadastrados' },
  { column: 'type', value: 'unknown_report', shown: 'Undefined' },
  { column: 'repeat', value: 'every_day', shown: 'Todos os Dias - Meia Noite' },
  { column: 'repeat', value: null, shown: '' },
])('lists the $column "$value" as "$shown"', ({ column, value, shown }) =>
  expect(ReportModel.smartTableOptions.columns[column]!.valuePrepareFunction!(value, {})).toBe(shown),
);
