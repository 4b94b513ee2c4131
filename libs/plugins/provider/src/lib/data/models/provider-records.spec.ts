/*
 * Checks what the back office shows and accepts for the provider's records: their text among
 * choices, their cells in lists, and the day of a due date. Cells come straight from the column's
 * own function through `cell`, without a table. The form is built from an empty due date, and its
 * field judges one day per case.
 */
import { buildForm, type AbstractModel, type DataStore, type ModelClass } from '@qov/core/data';
import { ChannelModel } from './Channel.model';
import { ChannelGroupModel } from './ChannelGroup.model';
import { CityModel } from './City.model';
import { CondoModel } from './Condo.model';
import { DueDateModel } from './DueDate.model';
import { AwardedPrizesModel } from './Ganhadores.model';
import { NumberRangeModel } from './NumberRange.model';
import { PageRedirectModel } from './PageRedirect.model';
import { ResellerModel } from './Reseller.model';

const make = <T extends AbstractModel>(model: ModelClass<T>, id: string, attributes = {}) =>
  new model({} as DataStore, { id, attributes });

/**
 * The row passed along is empty, so a cell has to be made from its value alone.
 */
const cell = ({ smartTableOptions }: ModelClass, column: string, value: unknown) =>
  smartTableOptions!.columns[column]!.valuePrepareFunction!(value, {});

const campinas = make(CityModel, '4', { name: 'Campinas' });
/**
 * The name holds a tag, an ampersand and quotes, to show that each is escaped in a cell of HTML.
 */
const odd = make(CityModel, '5', { name: '<b>Sul & "Centro"' });
const groups = ['Família', 'Completo'].map((name) => make(ChannelGroupModel, '1', { name }));

it.each([
  [make(ResellerModel, '7', { name: 'Ana Souza' }), 'Ana Souza [ID: 7]'],
  [make(DueDateModel, '1', { day: 5 }), '5'],
  [make(DueDateModel, '1', { day: 5, internal_due_date_code: '12' }), '5 [ID Remoto: 12]'],
  [make(NumberRangeModel, '1', { start: '1', end: '99' }), 'Start:1 End:99'],
])('shows a record among choices as "%s"', (record, text) => expect(String(record)).toBe(text));

// A missing value gives an empty cell, except for a reseller's user, where it reads "Não". Cities
// each end in a line break, also the last one, while groups are joined by commas. The quote in the
// logo's path must become an entity, or it would end the `src` attribute early.
it.each([
  { model: CondoModel, column: 'city', value: campinas, shown: 'Campinas (4)' },
  { model: CondoModel, column: 'city', value: null, shown: '' },
  { model: ResellerModel, column: 'user', value: { id: '15' }, shown: 'Sim [ID: 15]' },
  { model: ResellerModel, column: 'user', value: null, shown: 'Não' },
  { model: PageRedirectModel, column: 'default_page', value: undefined, shown: '' },
  { model: PageRedirectModel, column: 'cities', value: undefined, shown: '' },
  {
    model: PageRedirectModel,
    column: 'cities',
    value: [campinas, odd],
    shown: 'Campinas<br>&lt;b&gt;Sul &amp; &quot;Centro&quot;<br>',
  },
  { model: ChannelModel, column: 'groups', value: undefined, shown: '' },
  { model: ChannelModel, column: 'groups', value: groups, shown: 'Família, Completo' },
  { model: ChannelModel, column: 'logo', value: null, shown: '' },
  {
    model: ChannelModel,
    column: 'logo',
    value: '/tv.svg" onerror="alert(1)',
    shown: '<img src="/tv.svg&quot; onerror=&quot;alert(1)" height="50" alt="logo">',
  },
  { model: AwardedPrizesModel, column: 'participant', value: null, shown: '' },
  { model: AwardedPrizesModel, column: 'coupon', value: null, shown: '' },
  { model: AwardedPrizesModel, column: 'coupon', value: { voucher: 'FEIRA15' }, shown: 'FEIRA15' },
])('lists the $column of a $model.type as "$shown"', ({ model, column, value, shown }) =>
  expect(cell(model, column, value)).toBe(shown),
);

// Days go from 0 to 31 and take no leading zero: "05" is refused although 5 is in range.
it.each([
  ['0', true],
  ['9', true],
  ['31', true],
  ['05', false],
  ['32', false],
  ['', false],
])('takes the day "%s" for a due date: %s', (day, isTaken) => {
  const form = buildForm(make(DueDateModel, '1'));
  form.generateForm();
  const field = form.get('day')!;
  // The verdict is read right after the value is set, so the check can't be an asynchronous one.
  field.setValue(day);
  expect(field.valid).toBe(isTaken);
});
