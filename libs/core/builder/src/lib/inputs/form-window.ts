import type { Dialog, DialogConfig, DialogRef } from '@angular/cdk/dialog';
import type { Type } from '@angular/core';

/** Opens a window over the page, and tells the app when it comes and goes, as Ionic's own windows do. */
export function openWindow<Result = unknown>(
  dialogs: Dialog,
  component: Type<unknown>,
  { panelClass = [], ...config }: DialogConfig<unknown, DialogRef<Result>> & { panelClass?: string[] },
): DialogRef<Result> {
  const tell = () => document.dispatchEvent(new Event('formWindowChange'));
  const window = dialogs.open<Result>(component, {
    ...config,
    // The app closes it in place of going back.
    closeOnNavigation: false,
    panelClass: ['qov-form-sheet', 'form-window', ...panelClass],
  });
  tell();
  window.closed.subscribe(tell);
  return window;
}

/** Whether a window or another page lies over the element. */
export function isCovered(element: Element): boolean {
  const top = [...document.querySelectorAll('.form-window')].at(-1);
  // Pages that were left live on under the one that is seen.
  return !!element.closest('[aria-hidden=true]') || (!!top && !top.contains(element));
}
