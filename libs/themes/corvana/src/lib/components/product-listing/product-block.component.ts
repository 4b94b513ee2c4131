import {
  ChangeDetectorRef,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  type OnInit,
} from '@angular/core';
import { whenIdle } from '@qov/core/services';
import type { ProductModel } from '@qov/plugins/store';
import { ProductA1Component } from '../product-a1/product-a1.component';
import { ProductA2Component } from '../product-a2/product-a2.component';

/** Milliseconds that drawing a card takes on a slow phone, and after which it is drawn even without idle time. */
const DRAWING = { needs: 10, atLatest: 100 };

/** A product, or undefined for a placeholder. */
export type Listed = ProductModel | undefined;

/**
 * A part of a long list. Its cards are drawn near the screen only, one by one in the browser's idle time, so that
 * scrolling stays smooth.
 */
@Component({
  selector: 'qov-product-block',
  imports: [ProductA1Component, ProductA2Component],
  template: `
    @if (layout() === 'rows') {
      @for (product of products(); track product?.id ?? $index) {
        <div class="row" role="listitem">
          @if ($index < drawn()) {
            <qov-product-a1 [product]="product" />
          }
        </div>
      }
    } @else {
      @for (pair of pairs(); track pair[0]?.id ?? $index; let row = $index) {
        <div class="pair" role="presentation">
          @for (product of pair; track product?.id ?? $index) {
            <div role="listitem">
              @if (2 * row + $index < drawn()) {
                <qov-product-a2 [product]="product" />
              }
            </div>
          }
        </div>
      }
    }
  `,
  styleUrl: './product-block.component.css',
  host: { role: 'presentation', '[class.cards]': "layout() !== 'rows'" },
})
export class ProductBlockComponent implements OnInit {
  readonly products = input.required<Listed[]>();
  readonly layout = input.required<string>();
  /** How many cards are drawn immediately, without waiting for idle time. */
  readonly atOnce = input(0);

  protected readonly drawn = linkedSignal(() => this.atOnce());
  /** Two products side by side share the rows of one grid, so that their prices and buttons align. */
  protected readonly pairs = computed(() => {
    const products = this.products();
    return products.flatMap((one, at) => (at % 2 ? [] : [[one, ...products.slice(at + 1, at + 2)]]));
  });

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly isNear = signal(false);

  constructor() {
    const view = inject(ChangeDetectorRef);
    effect((onCleanup) => {
      if (!this.isNear() || this.drawn() >= this.products().length) return;
      const stop = whenIdle(() => {
        this.drawn.update((count) => count + 1);
        // Draw within this idle time: Angular would schedule it for later, when the screen may be moving.
        view.detectChanges();
        // Forces the layout in this idle time, so that the next frame only has to paint.
        this.element.getBoundingClientRect();
      }, DRAWING);
      onCleanup(stop);
    });
  }

  async ngOnInit(): Promise<void> {
    const root = await this.element.closest('ion-content')?.getScrollElement();
    if (!root || this.destroyRef.destroyed) return;
    const watcher = new IntersectionObserver((sights) => this.isNear.set(sights.at(-1)!.isIntersecting), {
      root,
      rootMargin: '25% 0px 100%',
    });
    watcher.observe(this.element);
    this.destroyRef.onDestroy(() => watcher.disconnect());
  }
}
