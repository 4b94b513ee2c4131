import type { AbstractControl } from '@angular/forms';
import { AbstractModel, type AbstractForm } from '@qov/core/data';

/** By control: reads the records that its input offers. */
const offers = new WeakMap<AbstractControl, () => AbstractModel[]>();

export function offer(control: AbstractControl, records: () => AbstractModel[]): void {
  offers.set(control, records);
}

/**
 * Fills the records that the user has picked for the links of a form's record. The form writes only their ids, so a
 * table would show no more than "(3)" of a payment method.
 */
export function fillPicked({ entity, controls }: AbstractForm): void {
  for (const [name, control] of Object.entries(controls)) {
    const records = offers.get(control)?.() ?? [];
    for (const link of [(entity as unknown as Record<string, unknown>)[name]].flat()) {
      if (!(link instanceof AbstractModel)) continue;
      const picked = records.find(({ id }) => id === link.id);
      if (picked)
        link.takeOver(picked, [...link.getAttributeMetada().keys()] as (keyof AbstractModel & string)[]);
    }
  }
}
