import { computed, type Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl } from '@angular/forms';
import { EMPTY, filter, merge, scan, startWith, Subject, switchMap } from 'rxjs';

const silentChanges = new Subject<AbstractControl>();

/** Writes a value that a rule has computed: inputs show it, but nobody takes it for an entry of the user. */
export function setSilently(control: AbstractControl, value: unknown): void {
  control.setValue(value, { emitEvent: false });
  silentChanges.next(control);
}

/**
 * Reads something of a control as a signal that follows it: its value, also where a rule wrote it, its
 * errors, and whether the user has been there.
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
