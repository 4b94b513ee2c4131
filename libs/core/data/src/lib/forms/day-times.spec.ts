import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { BrevaneDataStore } from '@qov/core/services';
import { BACK_OFFICE_MODELS } from '@qov/plugins/back_office';
import { CartRuleModel, CatalogRuleModel } from '@qov/plugins/store';

const Report = BACK_OFFICE_MODELS.Report!;
const march = (day: number, ...time: number[]) => new Date(2026, 2, day, ...time);
const today = (...time: [number, number, number]) =>
  new Date(new Date(performance.timeOrigin).setHours(...time, 0));

it.each([
  { model: CartRuleModel, name: 'end', picked: march(2), stored: march(2, 23, 59, 59) },
  { model: CatalogRuleModel, name: 'end', picked: march(2), stored: march(2, 23, 59, 59) },
  // A day that already has a time keeps it.
  { model: CartRuleModel, name: 'end', picked: march(2, 18, 30), stored: march(2, 18, 30) },
  { model: Report, name: 'result_from', picked: march(2, 14, 30), stored: march(2) },
  { model: Report, name: 'result_to', picked: march(2, 14, 30), stored: march(2, 23, 59, 59) },
  { model: Report, name: 'result_from', stored: today(0, 0, 0) },
  { model: Report, name: 'result_to', stored: today(23, 59, 59) },
])('stores $picked as $stored in "$name" of a $model.type', ({ model, name, picked, stored }) => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const record = TestBed.inject(BrevaneDataStore).createRecord(model);
  const form = record.getForm();
  form.generateForm();
  form.populateForm(record);
  if (picked) form.get(name)!.setValue(picked);
  form.updateModel(record);
  expect(record[name as keyof typeof record]).toEqual(stored);
});
