import { Directive, inject, TemplateRef, ViewContainerRef } from '@angular/core';

/** Leaves the place empty when what it holds fails, and all around it alive. */
@Directive({ selector: '[qovFaultBarrier]' })
export class FaultBarrierDirective {
  constructor() {
    const place = inject(ViewContainerRef);
    place.createEmbeddedView(inject(TemplateRef), undefined, {
      onError: (failure) => {
        console.error(failure.message);
        // It may be in the middle of being drawn.
        queueMicrotask(() => place.clear());
      },
    });
  }
}
