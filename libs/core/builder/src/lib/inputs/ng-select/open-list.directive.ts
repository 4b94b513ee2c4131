import { Directive, effect, inject } from '@angular/core';
import { NgSelectComponent } from '@ng-select/ng-select';

/** Keeps Escape and the click that close an open list from closing the window around the form as well. */
@Directive({ selector: 'ng-select', host: { '(keydown.escape)': 'keepKey($event)' } })
export class OpenListDirective {
  private readonly select = inject(NgSelectComponent);

  constructor() {
    effect((onCleanup) => {
      if (!this.select.isOpen()) return;
      document.addEventListener('click', keepClick, true);
      onCleanup(() => document.removeEventListener('click', keepClick, true));
    });
  }

  protected keepKey(event: Event): void {
    // The key has closed the open list, so it must not reach the window around the form.
    if (event.defaultPrevented) event.stopPropagation();
  }
}

function keepClick(event: Event): void {
  if ((event.target as Element).classList.contains('cdk-overlay-backdrop')) event.stopPropagation();
}
