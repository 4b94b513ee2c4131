import { computed, type Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { EMPTY, filter, merge, scan, startWith, Subject, switchMap } from 'rxjs';

const silentChanges = new Subject<AbstractControl>();

/**
 * Writes a value computed by a field's `conditionalValue`. Inputs show it, but `valueChanges` doesn't emit,
 * because the user has entered nothing.
 */
export function setSilently(control: AbstractControl, value: unknown): void {
  control.setValue(value, { emitEvent: false });
  silentChanges.next(control);
}

/**
 * Reads from a control as a signal that follows it: its value (also one written by `setSilently`), its errors, or
 * whether it was touched.
 */
export function follow<C extends AbstractControl, T>(
  control: Signal<C | null>,
  read: (control: C) => T,
): Signal<T | undefined> {
  const changes = toSignal(
    toObservable(control).pipe(
      switchMap((one) =>
        one ? merge(one.events, silentChanges.pipe(filter((changed) => changed === one))) : EMPTY,
      ),
      startWith(null),
      scan((count) => count + 1, 0),
    ),
  );
  return computed(() => {
    changes();
    const one = control();
    return one ? read(one) : undefined;
  });
}
