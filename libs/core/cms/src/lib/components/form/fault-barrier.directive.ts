import { Directive, inject, TemplateRef, ViewContainerRef } from '@angular/core';

/** Removes its content if that throws an error, so that the rest of the form goes on working. */
@Directive({ selector: '[qovFaultBarrier]' })
export class FaultBarrierDirective {
  constructor() {
    const place = inject(ViewContainerRef);
    place.createEmbeddedView(inject(TemplateRef), undefined, {
      onError: (failure) => {
        console.error(failure.message);
        // Deferred, because the error may come while the content is being rendered.
        queueMicrotask(() => place.clear());
      },
    });
  }
}
