import { Component, input } from '@angular/core';
import type { ProductModel } from '@qov/plugins/store';
import { AwaitedListComponent } from '../awaited-list/awaited-list.component';
import { ProductA2Component } from '../product-a2/product-a2.component';

/** A grid of product cards, two in a row on a phone. Projected content, such as a button, stands below it. */
@Component({
  selector: 'qov-product-grid',
  imports: [AwaitedListComponent, ProductA2Component],
  template: `
    <qov-awaited-list [isFailing]="isFailing()">
      <ul role="list" [attr.aria-busy]="!products()">
        @for (product of products(); track product.id) {
          <li><qov-product-a2 [product]="product" /></li>
        }
        @if (!products()) {
          @for (card of [0, 1, 2, 3]; track card) {
            <li><qov-product-a2 /></li>
          }
        }
      </ul>
    </qov-awaited-list>
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }
    ul {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(max(6.5lh, 50% - var(--qov-space-3)), 1fr));
      column-gap: 12px;
      margin: 0;
      padding: 2px var(--qov-space-4) 0;
      list-style: none;
    }
    li {
      display: grid;
      grid-row: span 3;
      grid-template-rows: subgrid;
      margin-bottom: 14px;
      text-align: start;
    }
    @media (width >= 600px) {
      ul {
        grid-template-columns: repeat(auto-fill, minmax(max(150px, 6.5lh, min(235px, 25% - 9px)), 1fr));
      }
    }
  `,
})
export class ProductGridComponent {
  /** Null while the products load. */
  readonly products = input.required<ProductModel[] | null>();
  readonly isFailing = input(false);
}
