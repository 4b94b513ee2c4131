/*
 * Checks how records from the ERP turn raw attributes into what the app uses: the text of an
 * entry, the key of a record, and days worked out from date strings. Each case builds a model
 * through `make` and reads its properties, so no server takes part. Only the overdue cases depend
 * on the time, so they fix the clock.
 */
import type { AbstractModel, DataStore, ModelClass } from '@qov/core/data';
import { DeclaracaoQuitDebitoModel } from './DeclaracaoQuitDebito.model';
import { FinancialRecordsModel } from './FinancialRecords.model';
import { IssueModel } from './Issue.model';
import { AttendanceModel, FilialModel, ProspectStatusModel, RemoteDueDateModel } from './lookups';
import { NFeModel } from './NFe.model';
import { UnpaidBillModel } from './UnpaidBill.model';

const make = <T extends AbstractModel>(model: ModelClass<T>, attributes: Record<string, unknown> = {}) =>
  new model({} as DataStore, { id: '12', attributes });

it.each([
  [make(FilialModel, { code: '7', name: 'Matriz' }), 'Matriz (ID: 7)'],
  [make(AttendanceModel, { code: '7', description: 'Financeiro' }), 'Financeiro (ID: 7)'],
  [make(ProspectStatusModel, { code: '2', descricao: 'Em viabilidade' }), 'Em viabilidade (ID: 2)'],
  [make(RemoteDueDateModel, { code: '5', date_name: 'Dia 5' }), 'Dia 5 (ID: 5)'],
])('offers an entry of the ERP as "%s"', (entry, text) => expect(String(entry)).toBe(text));

it.each<{ model: ModelClass; field: string }>([
  { model: NFeModel, field: 'codigo' },
  { model: IssueModel, field: 'protocol' },
  { model: FinancialRecordsModel, field: 'fatura' },
  { model: DeclaracaoQuitDebitoModel, field: 'ano' },
])('knows a $model.type by its $field, and shows the id of the record', ({ model, field }) => {
  const record = make(model, { [field]: '2024/7' });
  expect([record.pk, String(record)]).toEqual(['2024/7', '(ID: 12)']);
  // The slash of the key is encoded as %2F, so that `2024/7` stays one segment of the path.
  expect(record.getRelationshipLink('customer')).toContain('/2024%2F7/');
});

describe('Days overdue', () => {
  // Months count from zero, so this is 20 August 2025, 23:30 local time.
  beforeEach(() => vi.useFakeTimers({ toFake: ['Date'] }).setSystemTime(new Date(2025, 7, 20, 23, 30)));
  afterEach(() => vi.useRealTimers());

  // Only full days of 24 hours count, from local midnight: 21 August is half an hour ahead and
  // gives 0, 22 August is 24.5 hours ahead and gives -1.
  it.each([
    ['2025-08-19', 1],
    ['2025-08-20', 0],
    ['2025-08-21', 0],
    ['2025-08-22', -1],
    ['0000-00-00', undefined],
    [null, undefined],
  ])('of what falls due on %s are %s', (day, days) => {
    expect(make(UnpaidBillModel, { vencimento: day }).dias_vencido).toBe(days);
    expect(make(FinancialRecordsModel, { data_vencimento: day }).dias_vencido).toBe(days);
  });
});

// Without a real day the result is null, also when the attribute is undefined.
it.each([
  ['2025-08-19', '2025-08-19'],
  ['0000-00-00', null],
  ['', null],
  [undefined, null],
])('reads the day of settlement "%s" as %s', (data_baixa, day) =>
  expect(make(FinancialRecordsModel, { data_baixa }).data_baixa_real).toBe(day),
);

it('shows the slip of a bill, whatever the ERP sends', () =>
  expect(make(UnpaidBillModel, { show_boleto: false }).show_boleto).toBe(true));
