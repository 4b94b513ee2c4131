import { afterNextRender, ElementRef, inject, Injector } from '@angular/core';

/**
 * Lets the customer type at once in the first field of what has just come, or in the first that matches. To be asked for
 * while the component around the fields is being made.
 */
export function fieldFocus(): (fields?: string) => void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  return (fields = 'ion-input') => {
    const focus = async () => {
      const input = await host.querySelector<HTMLIonInputElement>(fields)?.getInputElement();
      // Customers who have tapped another field meanwhile stay there.
      if (!host.querySelector('input:focus')) input?.focus();
    };
    afterNextRender(focus, { injector });
  };
}
