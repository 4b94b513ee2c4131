import { Component, input } from '@angular/core';
import type { ProductModel } from '@qov/plugins/store';
import { AwaitedListComponent } from '../awaited-list/awaited-list.component';
import { ProductA2Component } from '../product-a2/product-a2.component';
import { SliderComponent } from '../slider/slider.component';

/**
 * A titled row of upright product cards, about two of them in sight. Projected content, such as a link, stands beside
 * the title or, if there is one, the subtitle.
 */
@Component({
  selector: 'qov-product-strip',
  imports: [AwaitedListComponent, ProductA2Component, SliderComponent],
  template: `
    @if (title() && subtitle()) {
      <h2>{{ title() }}</h2>
    }
    <div class="line">
      @if (title() && !subtitle()) {
        <h2>{{ title() }}</h2>
      } @else {
        <p class="muted">{{ subtitle() }}</p>
      }
      <ng-content />
    </div>
    <qov-awaited-list [isFailing]="isFailing()">
      <ul qovSlider #slider="qovSlider" [attr.aria-label]="title()" [attr.aria-busy]="!products()">
        @for (product of products(); track product.id) {
          <li>
            @if ($index < slider.reached()) {
              <qov-product-a2 [product]="product" />
            }
          </li>
        } @empty {
          @for (card of placeholders; track card) {
            <li>
              @if (card < 3) {
                <qov-product-a2 />
              }
            </li>
          }
        }
      </ul>
    </qov-awaited-list>
  `,
  styles: `
    :host {
      display: block;
      padding-block: var(--qov-space-4) var(--qov-space-2);
    }
    h2 {
      padding-inline: var(--qov-space-4);
    }
    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      padding-inline: var(--qov-space-4) var(--qov-space-1);
    }
    .line > :first-child {
      flex: 1 1 9rem;
      padding: 0;
    }
    ul {
      display: grid;
      grid-auto-flow: column;
      /* About two in sight and a piece of the third; in large print one and a piece of the second. */
      grid-auto-columns: max(clamp(150px, 46%, 235px), 6.5lh);
      grid-template-rows: repeat(3, auto);
      column-gap: 10px;
      padding: var(--qov-space-2) var(--qov-space-4);
      scroll-padding-inline: var(--qov-space-4);
    }
    li {
      display: grid;
      grid-row: span 3;
      grid-template-rows: subgrid;
      /* Items further along the row are still empty: they look like blank cards. */
      border-radius: var(--qov-radius-l);
      background: var(--ion-background-color);
      scroll-snap-align: start;
    }
    @media (width >= 600px) {
      ul {
        grid-auto-columns: max(min(28%, 235px), 6.5lh);
      }
    }
  `,
})
export class ProductStripComponent {
  readonly title = input<string>();
  readonly subtitle = input<string>();
  /** Null while the products load. */
  readonly products = input.required<ProductModel[] | null>();
  readonly isFailing = input(false);

  protected readonly placeholders = [0, 1, 2, 3, 4, 5, 6, 7];
}
