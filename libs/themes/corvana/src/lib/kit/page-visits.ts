import { ElementRef, inject, signal, type Signal } from '@angular/core';

/**
 * Counts the visits to a page: 1 when it opens, one more whenever it is about to be shown again. An effect
 * that reads it runs once a visit. Call it in the injection context of the page's own component.
 */
export function pageVisits(): Signal<number> {
  const visits = signal(1);
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const comeBack = () => visits.update((count) => count + 1);
  page.addEventListener('ionViewWillEnter', () => page.addEventListener('ionViewWillEnter', comeBack), {
    once: true,
  });
  return visits.asReadonly();
}
