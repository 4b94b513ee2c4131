import { afterNextRender, ElementRef, inject, Injector } from '@angular/core';

/**
 * Returns a function that focuses the component's first field, or the first that matches, after the next rendering.
 * Without a field it focuses the heading, if that has a `tabindex`.
 * Call it in the injection context of the component around the fields.
 */
export function fieldFocus(): (fields?: string) => void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  return (fields = 'ion-input') => {
    const focus = async () => {
      const field = host.querySelector<HTMLIonInputElement>(fields);
      // An `ion-select` has a button instead of an inner input.
      const input = field?.shadowRoot?.querySelector('button') ?? (await field?.getInputElement());
      const target = input ?? host.querySelector<HTMLElement>('h1[tabindex]');
      // Customers who have tapped another field meanwhile stay there.
      if (!host.querySelector('input:focus')) target?.focus();
    };
    afterNextRender(focus, { injector });
  };
}
