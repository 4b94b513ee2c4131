import { AbstractModel, Attribute, BelongsTo, date, listOf, type SmartTableColumn } from '@qov/core/data';
import type { FormModel } from './Form.model';
import { jsonField } from './json-field';

type Answer = Record<string, unknown>;

const first = (data: Answer): unknown => Object.values(data)[0];
const firstText = (data: Answer): unknown => Object.values(data).find((value) => typeof value === 'string');

/** A column that shows one of the sent values (`read`). Its search looks in the sent field with the slug `key`. */
const answerColumn = (title: string, key: string, read: (data: Answer) => unknown): SmartTableColumn => ({
  title,
  type: 'text',
  filter: { key: 'data__contains', value: (search) => JSON.stringify({ [key]: search }) },
  valuePrepareFunction: (_cell, row) => String(read((row as FormSubmittedModel).data ?? {}) ?? ''),
});

/** The values that somebody sent through a form. */
export class FormSubmittedModel extends AbstractModel {
  static override readonly type: string = 'FormSubmitted';
  static override readonly endpoint: string = 'cms/form-submit';
  static override readonly include: string | null = 'form';
  static override readonly smartTableOptions = listOf({
    id: 'ID',
    data: answerColumn('Name', 'name', (data) => data.name || data.nome || first(data)),
    email: answerColumn('Email', 'email', (data) => data.email || firstText(data)),
    taxvat: answerColumn('Taxvat', 'taxvat', (data) => data.taxvat || first(data)),
    created: 'Created',
  });

  @Attribute() override id!: string;

  @BelongsTo() form?: FormModel | null;

  /** The value of each field by its slug. */
  @jsonField('Sent Data') @Attribute() data?: Answer | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return `#${this.id} : (${this.form?.title ?? ''})`;
  }
}
