import { DestroyRef, inject, signal, type Signal } from '@angular/core';

/**
 * Whether the window is too low for headers of several lines and for footers that always stand there, as on a
 * desktop at 400 % zoom: they then scroll with the page. False while a text field has the focus, since it is then the
 * keyboard of a phone that makes the window low.
 */
export function isLowWindow(): Signal<boolean> {
  const query = matchMedia('(height < 330px)');
  const isLow = () => query.matches && !document.activeElement?.matches('input, textarea');
  const state = signal(isLow());
  const update = () => state.set(isLow());
  query.addEventListener('change', update);
  inject(DestroyRef).onDestroy(() => query.removeEventListener('change', update));
  return state.asReadonly();
}
