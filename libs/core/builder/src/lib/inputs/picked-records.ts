import type { AbstractControl } from '@angular/forms';
import { AbstractModel, type AbstractForm } from '@qov/core/data';
import type { Choice } from './choice-input';

/** By control: reads the choices that its input offers. */
const offers = new WeakMap<AbstractControl, () => Choice[]>();

export function offer(control: AbstractControl, choices: () => Choice[]): void {
  offers.set(control, choices);
}

/**
 * Fills the records that the user has picked for the links of a form's record. The form writes only their ids, so a
 * table would show no more than "(3)" of a payment method.
 */
export function fillPicked({ entity, controls }: AbstractForm): void {
  for (const [name, control] of Object.entries(controls)) {
    const choices = offers.get(control)?.() ?? [];
    for (const link of [(entity as unknown as Record<string, unknown>)[name]].flat()) {
      if (!(link instanceof AbstractModel)) continue;
      const picked = choices.find(({ record }) => record?.id === link.id)?.record;
      if (picked)
        link.takeOver(picked, [...link.getAttributeMetada().keys()] as (keyof AbstractModel & string)[]);
    }
  }
}
