import { Component, computed } from '@angular/core';
import { RouterLink } from '@angular/router';
import { BaseWidgetProductSlidesComponent } from '@qov/plugins/store';
import { AwaitedListComponent } from '../awaited-list/awaited-list.component';
import { ProductA1Component } from '../product-a1/product-a1.component';
import { SliderDotsComponent } from '../slider/slider-dots.component';
import { SliderComponent } from '../slider/slider.component';

/** A category's products, one large card at a time. */
@Component({
  selector: 'qov-widget-product-slides-a1',
  imports: [AwaitedListComponent, ProductA1Component, RouterLink, SliderComponent, SliderDotsComponent],
  template: `
    <div class="line">
      <h2>{{ title() }}</h2>
      @if (shownCategory(); as category) {
        <a
          [routerLink]="baseCatalogUrl"
          [queryParams]="catalogQuery()"
          [attr.aria-label]="'Ver todos: ' + category.name"
        >
          Ver todos
        </a>
      }
    </div>
    <qov-awaited-list [isFailing]="isFailing()">
      <ul qovSlider #slider="qovSlider" [attr.aria-label]="title()" [attr.aria-busy]="!products()">
        @for (product of products(); track product.id) {
          <li [class.current]="$index === slider.current()">
            @if ($index < slider.reached()) {
              <qov-product-a1 [product]="product" />
            }
          </li>
        } @empty {
          @for (card of [0, 1, 2]; track card) {
            <li [class.current]="card === 0"><qov-product-a1 /></li>
          }
        }
      </ul>
    </qov-awaited-list>
    <qov-slider-dots [slider]="slider" />
  `,
  styles: `
    :host {
      display: block;
      padding-top: var(--qov-space-4);
    }
    .line {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: 44px;
      padding-inline: var(--qov-space-4) var(--qov-space-1);
    }
    h2 {
      font-size: var(--qov-text-l);
    }
    h2:empty {
      visibility: hidden;
    }
    a {
      display: flex;
      align-items: center;
      height: 44px;
      padding-inline: 14px;
      font-weight: 700;
      text-decoration: none;
      white-space: nowrap;
    }
    ul {
      align-items: start;
      gap: 12px;
      padding: 6px 4.5%;
    }
    li {
      flex: 0 0 100%;
      scroll-snap-align: center;
    }
    /* The row is as high as the card in its middle. */
    li:not(.current) {
      height: 0;
    }
    qov-product-a1 {
      border-radius: var(--qov-radius-l);
    }
  `,
})
export class WidgetProductSlidesA1Component extends BaseWidgetProductSlidesComponent {
  /** The catalogue's URL names a department as `c`, and a category below it as `cc`. */
  protected readonly catalogQuery = computed(() => {
    const category = this.shownCategory();
    const parent = category?.parent;
    return parent ? { c: parent.id, cc: category.id } : { c: category?.id };
  });
}
