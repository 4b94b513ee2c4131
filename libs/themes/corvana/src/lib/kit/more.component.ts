import { Component, computed, effect, ElementRef, inject, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { WidgetConnectionErrorComponent } from '../components/widget-connection-error/widget-connection-error.component';
import type { PagedList } from './paged-list';

/** The end of a list that comes page by page: asks for the next page before the customer gets there. */
@Component({
  selector: 'qov-more',
  imports: [IonSpinner, WidgetConnectionErrorComponent],
  template: `
    @if (of().moreError()) {
      <qov-widget-connection-error (connErrAction)="of().more()" />
    } @else if (!of().isComplete()) {
      <p class="muted" role="status">
        <!-- Hidden, not removed, between pages: creating a spinner costs a slow phone a frame. -->
        <ion-spinner aria-hidden="true" [style.display]="of().isLoading() ? null : 'none'" />
        @if (of().isLoading()) {
          {{ text() }}
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    p {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--qov-space-2);
      min-height: 60px;
    }
  `,
})
export class MoreComponent {
  readonly of =
    input.required<
      Pick<PagedList<{ id: string }>, 'isComplete' | 'isLoading' | 'more' | 'moreError' | 'value'>
    >();
  readonly text = input('Carregando...');

  private readonly isWaiting = computed(() => {
    const list = this.of();
    return !list.isComplete() && !list.isLoading() && !list.moreError();
  });

  constructor() {
    const end = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      // Observe anew after each page, since a short one leaves the end in sight. Depends on the items too: a page
      // may arrive so quickly that this effect never sees `isLoading` change.
      this.of().value();
      if (!this.isWaiting()) return;
      const watcher = new IntersectionObserver(
        (sights) => {
          if (sights.some((sight) => sight.isIntersecting)) void this.of().more();
        },
        { scrollMargin: '200%' },
      );
      watcher.observe(end);
      onCleanup(() => watcher.disconnect());
    });
  }
}
