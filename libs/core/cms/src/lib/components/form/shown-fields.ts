import { signal } from '@angular/core';
import { FormConditions } from '@qov/core/builder';
import type { AbstractForm } from '@qov/core/data';
import type { FormFieldModel } from '../../models/FormField.model';

/** The fields of an open form that are not hidden by their `conditional`. Hidden fields are not validated. */
export class ShownFields {
  /** Compared by content: typing that hides or shows nothing doesn't redraw the form. */
  readonly list = signal<FormFieldModel[]>([], {
    equal: (one, other) => one.length === other.length && one.every((field, place) => field === other[place]),
  });

  private readonly conditions: FormConditions;

  constructor(
    private readonly fields: FormFieldModel[],
    private readonly group: AbstractForm,
  ) {
    const section = { name: 'default', title: null, fields: fields.map(({ config }) => config!) };
    this.conditions = new FormConditions(group, [{ wrapper_class: '', groups: [section] }]);
  }

  update(values: Record<string, unknown>): void {
    const hidden = this.conditions.apply(values);
    for (const { config } of this.fields) config!.display = !hidden.has(config!);
    this.list.set(this.fields.filter((field) => field.config!.display && field.input_type !== 'hidden'));
    for (const slug of Object.keys(this.group.controls)) this.check(slug);
  }

  /**
   * Fields with the same slug share a control. It gets the validators of the shown ones, and keeps those that
   * inputs have added.
   */
  private check(slug: string): void {
    const control = this.group.controls[slug]!;
    const checksOf = (fields: FormFieldModel[]) =>
      fields.filter((field) => field.slug === slug).flatMap(({ validators }) => validators);
    control.removeValidators(checksOf(this.fields));
    control.addValidators(checksOf(this.list()));
    control.updateValueAndValidity({ emitEvent: false });
  }
}
