import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { BaseWidgetProductSlidesComponent } from '@qov/plugins/store';
import { ProductStripComponent } from './product-strip.component';

/** A category's products as a strip of narrow cards. */
@Component({
  selector: 'qov-widget-product-slides-a2',
  imports: [ProductStripComponent, RouterLink],
  template: `
    <qov-product-strip
      [title]="title()"
      [subtitle]="subtitle()"
      [products]="products()"
      [isFailing]="isFailing()"
    >
      <div>
        @if (shownCategory(); as category) {
          <a [routerLink]="baseCategoryUrl + category.id" [attr.aria-label]="'ver mais: ' + category.name"
            >ver mais</a
          >
        }
      </div>
    </qov-product-strip>
  `,
  styles: `
    :host {
      display: block;
    }
    /* The link comes later than the cards, which must not move. */
    div {
      flex: none;
      min-width: 5.7rem;
      height: 44px;
      margin-inline-start: auto;
      text-align: end;
    }
    a {
      display: block;
      line-height: 44px;
      padding-inline: 14px;
      font-weight: 700;
      text-decoration: none;
      white-space: nowrap;
    }
  `,
})
export class WidgetProductSlidesA2Component extends BaseWidgetProductSlidesComponent {}
