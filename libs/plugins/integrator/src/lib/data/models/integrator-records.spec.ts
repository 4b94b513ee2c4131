/*
 * Checks the text that stands for an integration among choices and in the list's active column,
 * including missing values. An empty object serves as the store, since turning a model into text
 * doesn't need one.
 */
import { IntegratorModel, type DataStore } from '@qov/core/data';
import { ERPIntegrationModel } from './ERPIntegraton.model';
import { VoalleModel } from './Voalle.model';

// `??` skips only null and undefined, so a null description falls back to the name but an empty
// one stays, leaving "(7) ".
it.each([
  [VoalleModel, { description: 'Matriz', name: 'Voalle' }, '(7) Matriz'],
  [VoalleModel, { description: null, name: 'Voalle' }, '(7) Voalle'],
  [VoalleModel, { description: '', name: 'Voalle' }, '(7) '],
  [IntegratorModel, {}, '(ID: 7)'],
])('shows a %o with %o among choices as "%s"', (model, attributes, text) =>
  expect(String(new model({} as DataStore, { id: '7', attributes }))).toBe(text),
);

it.each([
  [true, '>> SIM <<'],
  [false, 'Não'],
  [undefined, 'Não'],
])('lists an integration whose flag is %s as "%s"', (flag, text) =>
  expect(ERPIntegrationModel.smartTableOptions.columns.is_active!.valuePrepareFunction!(flag, {})).toBe(text),
);
