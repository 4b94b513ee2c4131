import { signal } from '@angular/core';
import { FormConditions } from '@qov/core/builder';
import type { AbstractForm } from '@qov/core/data';
import type { FormFieldModel } from '../../models/FormField.model';

/** The fields of an open form that are to be seen, by the rules of its editors. The others are not checked. */
export class ShownFields {
  /** Letters that change nothing here redraw nothing. */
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

  /** Fields of one slug share a control: it has the checks of those that are shown, and what their inputs add. */
  private check(slug: string): void {
    const control = this.group.controls[slug];
    const checksOf = (fields: FormFieldModel[]) =>
      fields.filter((field) => field.slug === slug).flatMap(({ validators }) => validators);
    control.removeValidators(checksOf(this.fields));
    control.addValidators(checksOf(this.list()));
    control.updateValueAndValidity({ emitEvent: false });
  }
}
