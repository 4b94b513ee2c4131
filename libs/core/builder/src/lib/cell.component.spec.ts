import { addModels, BrevaneDataStore } from '@qov/core/services';
import { BACK_OFFICE_MODELS } from '@qov/plugins/back_office';
import { cellText, columnsIn } from './cell.component';

addModels(BACK_OFFICE_MODELS);

describe('Lists of records', () => {
  it.each([
    { sent: 'no attribute', value: undefined },
    { sent: 'empty attributes', value: null },
  ])('name a record of which the server sent $sent by what is there', ({ value }) => {
    for (const [type, model] of Object.entries(BrevaneDataStore.config.models)) {
      const record = new model({} as BrevaneDataStore, { id: '7' });
      const names = [...record.getAttributeMetada().keys()].filter((name) => name !== 'id');
      Object.assign(record, Object.fromEntries(names.map((name) => [name, value])));
      const cells = columnsIn(model.smartTableOptions).map((column) => cellText(record, column));
      expect(String(record), type).toMatch(/\S/);
      expect([String(record), ...cells].join(), type).not.toMatch(/null|undefined/);
    }
  });
});
