/*
 * Checks how the log lists word their `type` column and how a kiosk's key enters its addresses.
 */
import type { DataStore, ModelClass } from '@qov/core/data';
import { AtmPaymentsModel, AtmPrintModel, AtmUnitModel } from '.';

const cell = ({ smartTableOptions }: ModelClass, value: unknown) =>
  smartTableOptions!.columns.type!.valuePrepareFunction!(value, {});

// `toString` exists on every plain object, so this row proves that inherited properties don't pass
// for words.
it.each([
  { model: AtmPrintModel, type: 'thermal', shown: 'Térmico (80mm)' },
  { model: AtmPrintModel, type: 'toString', shown: '--' },
  { model: AtmPaymentsModel, type: 'tef', shown: 'TEF' },
  { model: AtmPaymentsModel, type: null, shown: '--' },
])('lists a $model.type of the kind "$type" as "$shown"', ({ model, type, shown }) =>
  expect(cell(model, type)).toBe(shown),
);

it('names a kiosk in addresses as it names itself', () => {
  // The id and the UUID differ, and the slash must come out as `%2F`.
  const unit = new AtmUnitModel({} as DataStore, { id: '7', attributes: { totem_uuid: 'loja/7' } });
  expect(unit.getRelationshipLink('totem_reseller')).toBe(
    'api/atm/unit/loja%2F7/relationships/totem_reseller/',
  );
});
