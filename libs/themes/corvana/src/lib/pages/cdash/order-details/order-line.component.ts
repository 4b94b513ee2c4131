import { CurrencyPipe, formatNumber } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { isCountedInPortions, isPricedByKilo } from '@qov/core/data';
import type { OrderLineModel } from '@qov/plugins/store';
import { ProductFirstImageComponent } from '../../../components/product-first-image/product-first-image.component';

const kilograms = (weight: number) => `${formatNumber(weight, 'pt', '1.3-3')} Kg`;

/** The ordered quantity, or the picked one as soon as there is one. */
export function quantityOf({ product, quantity, quantity_fulfilled }: OrderLineModel): string {
  if (quantity_fulfilled > 0)
    return isPricedByKilo(product ?? undefined)
      ? kilograms(quantity_fulfilled)
      : String(Math.round(quantity_fulfilled));
  return isCountedInPortions(product ?? undefined)
    ? kilograms(quantity * Number(product!.weight))
    : String(quantity);
}

/** One product of an order with what it costs, or a discount. */
@Component({
  selector: 'qov-order-line',
  imports: [CurrencyPipe, ProductFirstImageComponent],
  template: `
    @let bought = line();
    <div class="line" role="group" [attr.aria-disabled]="mark() ? true : null">
      @if (bought.product; as product) {
        <div class="picture"><qov-product-first-image [product]="product" /></div>
      }
      <div class="facts">
        <p class="name">{{ bought.product_name }}</p>
        @if (bought.product || bought.quantity > 1) {
          <p>
            <span class="muted">
              Quantidade <b>{{ quantity() }}</b>
            </span>
            @if (bought.product; as product) {
              <span>
                {{ bought.unit_price | currency: 'BRL'
                }}<small>{{ product.variable_weight ? '/kg' : '' }}</small>
              </span>
            } @else {
              <span class="saved">{{ -bought.unit_price | currency: 'BRL' }}</span>
            }
          </p>
        }
        <p>
          <span class="muted">{{ bought.product ? 'Subtotal' : 'Desconto' }}</span>
          <strong [class.saved]="!bought.product">{{ amount() | currency: 'BRL' }}</strong>
        </p>
      </div>
    </div>
    @if (mark(); as mark) {
      <p class="mark">{{ mark }}</p>
    }
  `,
  styleUrl: './order-line.component.css',
})
export class OrderLineComponent {
  readonly line = input.required<OrderLineModel>();

  protected readonly quantity = computed(() => quantityOf(this.line()));
  protected readonly amount = computed(() => {
    const { collected, replaced, cancelled, total, total_fullfilled } = this.line();
    return collected || replaced || cancelled ? total_fullfilled : total;
  });
  /** The reason why the customer doesn't get the product. */
  protected readonly mark = computed(() => {
    const { collected, replaced, cancelled } = this.line();
    if (replaced && !collected) return 'substituído';
    return cancelled ? 'Cancelado' : undefined;
  });
}
