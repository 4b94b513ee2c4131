import type { AbstractModel } from '../models/abstract.model';
import { AbstractForm } from './AbstractForm';

/** The form of a record's class, with its field list and sections; the members come with `generateForm`. */
export function buildForm(record: AbstractModel): AbstractForm {
  const form = new AbstractForm(record.service);
  const fields = [...record.extraOptions].map(([name, options], place) => {
    options.name = name;
    options.sort ||= place;
    options.displayGroup ||= 'default';
    return options;
  });
  fields.sort((one, other) => one.sort! - other.sort!);
  if (record.getAttributeMetada().has('id')) fields.unshift({ name: 'id', type: 'hidden' });
  form.formFields = fields;
  for (const group of record.displayGroups.flatMap((column) => column.groups)) {
    group.fields = fields.filter((field) => field.displayGroup === group.name);
  }
  form.displayGroups = record.displayGroups;
  return form;
}
