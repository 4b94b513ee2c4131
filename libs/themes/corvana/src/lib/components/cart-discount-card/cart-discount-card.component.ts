/*
 * Shows one discount line of the cart, and nothing while `discount()` from the base class is
 * empty. The quantity and the unit price appear only above a quantity of one; the total is shown
 * in either case. Its font size follows from the amount, through a CSS variable set in the
 * template.
 */
import { CurrencyPipe } from '@angular/common';
import { Component } from '@angular/core';
import { BaseBtnAddToCartComponent } from '@qov/plugins/store';
import { amountSize } from '../cart-product-card/amount-size';

/** A discount that the store takes off the cart. */
@Component({
  selector: 'qov-cart-discount-card',
  imports: [CurrencyPipe],
  template: `
    @if (discount(); as discount) {
      <article class="card">
        <div>
          <p class="kind">
            @if (discount.qty > 1) {
              DESCONTO: <em>{{ discount.qty }}x {{ discount.base_price | currency: 'BRL' }}</em>
            } @else {
              DESCONTO
            }
          </p>
          <p class="name clamp">{{ discount.name }}</p>
        </div>
        <p class="total" [style.--amount-size]="amountSize(discount.price)">
          <b>{{ discount.price | currency: 'BRL' }}</b>
        </p>
      </article>
    }
  `,
  styleUrl: '../cart-product-card/cart-line.css',
  styles: `
    /* Two columns even in large print: both texts are short. */
    article.card {
      grid-template-columns: minmax(0, 17fr) minmax(88px, 7fr);
    }
    .card > div {
      min-width: 0;
      padding: var(--qov-space-3) 6px var(--qov-space-3) var(--qov-space-4);
    }
    .kind {
      font-weight: 700;
    }
    em {
      color: var(--ion-color-primary);
      font-style: normal;
    }
    .name {
      font-size: var(--qov-text-s);
      font-weight: 500;
      line-height: 1.25;
      text-wrap: balance;
    }
    .total b {
      color: var(--ion-color-danger);
    }
  `,
})
export class CartDiscountCardComponent extends BaseBtnAddToCartComponent {
  /**
   * A template reaches members of its class but not imports, hence this field. It counts on a
   * positive amount, as a negative one would get factor 1 whatever its length: 100 gives 1, 150
   * gives 0.95 and 1234.5 gives 0.75.
   */
  protected readonly amountSize = amountSize;
}
