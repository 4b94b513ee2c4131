import type { Dialog, DialogConfig, DialogRef } from '@angular/cdk/dialog';
import type { Type } from '@angular/core';

/**
 * Opens a CDK dialog over the page. The event `formWindowChange` tells `OpenOverlays` when a dialog opens and
 * closes, as Ionic's events do for modals.
 */
export function openWindow<Result = unknown>(
  dialogs: Dialog,
  component: Type<unknown>,
  { panelClass = [], ...config }: DialogConfig<unknown, DialogRef<Result>> & { panelClass?: string[] },
): DialogRef<Result> {
  const tell = () => document.dispatchEvent(new Event('formWindowChange'));
  const window = dialogs.open<Result>(component, {
    ...config,
    // `OpenOverlays` closes the dialog on "back". The CDK would close it even while its form is being saved.
    closeOnNavigation: false,
    panelClass: ['qov-form-sheet', 'form-window', ...panelClass],
  });
  tell();
  window.closed.subscribe(tell);
  return window;
}

/** Whether a dialog of `openWindow` or another page lies over the element. */
export function isCovered(element: Element): boolean {
  const top = [...document.querySelectorAll('.form-window')].at(-1);
  // Ionic keeps covered pages in the document and marks them as `aria-hidden`.
  return !!element.closest('[aria-hidden=true]') || (!!top && !top.contains(element));
}
