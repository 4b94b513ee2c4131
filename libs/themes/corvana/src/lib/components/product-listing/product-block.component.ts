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

/** Milliseconds: what a card takes on a slow phone, and when it comes even though it holds up the screen. */
const DRAWING = { needs: 10, atLatest: 100 };

/** A product, or nothing where one is still awaited. */
export type Listed = ProductModel | undefined;

/**
 * A stretch of a long list. Its cards are drawn one by one when it comes near the screen and that leaves time
 * for them, so that the list follows the customer's thumb.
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
  /** How many are drawn at once. */
  readonly atOnce = input(0);

  protected readonly drawn = linkedSignal(() => this.atOnce());
  /** The cards that stand side by side lend each other their lines. */
  protected readonly pairs = computed(() => {
    const products = this.products();
    return products.flatMap((one, at) => (at % 2 ? [] : [[one, ...products.slice(at + 1, at + 2)]]));
  });

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly end = inject(DestroyRef);
  private readonly isNear = signal(false);

  constructor() {
    const view = inject(ChangeDetectorRef);
    effect((onCleanup) => {
      if (!this.isNear() || this.drawn() >= this.products().length) return;
      const stop = whenIdle(() => {
        this.drawn.update((count) => count + 1);
        // Right now: left to itself, it would be done when the screen has no time.
        view.detectChanges();
        // Lays the card out in this frame, which leaves the next one the painting alone.
        this.element.getBoundingClientRect();
      }, DRAWING);
      onCleanup(stop);
    });
  }

  async ngOnInit(): Promise<void> {
    const root = await this.element.closest('ion-content')?.getScrollElement();
    if (!root || this.end.destroyed) return;
    const watcher = new IntersectionObserver((sights) => this.isNear.set(sights.at(-1)!.isIntersecting), {
      root,
      rootMargin: '25% 0px 100%',
    });
    watcher.observe(this.element);
    this.end.onDestroy(() => watcher.disconnect());
  }
}
