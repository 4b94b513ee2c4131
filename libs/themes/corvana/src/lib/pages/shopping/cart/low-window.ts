import { DestroyRef, inject, signal, type Signal } from '@angular/core';

/**
 * Whether the window is too low for a footer that always stands there, as at 400 % zoom. The keyboard of a phone
 * makes it low too, but only while a field is in use.
 */
export function lowWindow(): Signal<boolean> {
  const query = matchMedia('(height < 330px)');
  const isLow = () => query.matches && !document.activeElement?.matches('input, textarea');
  const state = signal(isLow());
  const update = () => state.set(isLow());
  query.addEventListener('change', update);
  inject(DestroyRef).onDestroy(() => query.removeEventListener('change', update));
  return state.asReadonly();
}
