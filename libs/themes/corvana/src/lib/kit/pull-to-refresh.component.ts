import { Component, DestroyRef, inject, input, inputBinding, ViewContainerRef } from '@angular/core';
import { whenIdle } from '@qov/core/services';

/** Lets customers pull a page down to read it anew: the first thing in its `ion-content`. */
@Component({ selector: 'qov-pull-to-refresh', template: '', host: { slot: 'fixed' } })
export class PullToRefreshComponent {
  private readonly place = inject(ViewContainerRef);
  private readonly destroyRef = inject(DestroyRef);

  /** Resolves when the page has been read again, or that has failed. */
  readonly refresh = input.required<() => Promise<unknown>>();

  constructor() {
    this.destroyRef.onDestroy(whenIdle(() => void this.addControl()));
  }

  /** Loads the control's code late, since it would delay the first screen. */
  private async addControl(): Promise<void> {
    const loading = import('./refresher.component');
    // Without a network there is nothing to refresh from. The next page asks for the code again.
    const code = await loading.catch(() => undefined);
    if (code && !this.destroyRef.destroyed)
      this.place.createComponent(code.RefresherComponent, {
        bindings: [inputBinding('refresh', this.refresh)],
      });
  }
}
