import type { Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { FormGroup } from '@angular/forms';
import { AbstractForm } from '@qov/core/data';
import { map } from 'rxjs';
import type { BuilderFormFieldConfig } from '../field-config';

/** Whether a field stands for a list of related records. */
export const isToMany = (group: FormGroup, { name }: BuilderFormFieldConfig): boolean =>
  group instanceof AbstractForm && !!group.entity?.hasMany.some(({ propertyName }) => propertyName === name);

/**
 * Reads a field's list of related records, if the record came without it. The list can be changed only once it
 * is loaded.
 */
export function readOwnList(group: Signal<FormGroup>, config: Signal<BuilderFormFieldConfig>) {
  return rxResource({
    params: () => {
      const [form, field] = [group() as AbstractForm, config()];
      const name = field.name!;
      return isToMany(form, field) && !form.isListRead(name) ? { form, name } : undefined;
    },
    stream: ({ params: { form, name } }) => form.readList(name).pipe(map(() => true)),
  });
}
