import { Component, DestroyRef, inject, input, inputBinding, ViewContainerRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { untilAnswered, whenIdle } from '@qov/core/services';
import { defer } from 'rxjs';

/** Lets customers pull a page down to read it anew: the first thing in its `ion-content`. */
@Component({ selector: 'qov-pull-to-refresh', template: '', host: { slot: 'fixed' } })
export class PullToRefreshComponent {
  private readonly place = inject(ViewContainerRef);
  private readonly destroyRef = inject(DestroyRef);

  /** Resolves when the page has been read again, or that has failed. */
  readonly refresh = input.required<() => Promise<unknown>>();

  constructor() {
    this.destroyRef.onDestroy(whenIdle(() => this.addControl()));
  }

  /** Loads the control's code late, since it would delay the first screen. */
  private addControl(): void {
    defer(() => import('./refresher.component'))
      // Repeated, since the start page can stay open until the app closes.
      .pipe(untilAnswered(), takeUntilDestroyed(this.destroyRef))
      .subscribe(({ RefresherComponent }) => {
        const control = this.place.createComponent(RefresherComponent, {
          bindings: [inputBinding('refresh', this.refresh)],
        });
        // Sets the input at once: the control can be pulled as soon as it is in the document.
        control.changeDetectorRef.detectChanges();
      });
  }
}
