import { effect, untracked, type Signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { AbstractForm } from '@qov/core/data';

/** Calls `run` after each save, also a failed one: another user may have deleted records that an input shows. */
export function afterSaves(group: Signal<FormGroup>, run: () => void): void {
  let seen: { form: FormGroup; saves: number } | undefined;
  effect(() => {
    const form = group();
    // Counted, because a save may begin and end between two runs of this effect. Plain groups save nothing.
    const saves = (form as Partial<AbstractForm>).savesEnded?.() ?? 0;
    if (seen?.form === form && seen.saves !== saves) untracked(run);
    seen = { form, saves };
  });
}
