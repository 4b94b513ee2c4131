/*
 * Shows one line of an order, which is a discount if it has no product. The quantity goes through
 * quantityOf, which chooses between ordered and picked and between pieces and kilograms. The
 * amount follows the state of the line in the same way: what was ordered, until staff has dealt
 * with it.
 */
import { CurrencyPipe, formatNumber } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { isCountedInPortions, isPricedByKilo, orderedWeight } from '@qov/core/data';
import type { OrderLineModel } from '@qov/plugins/store';
import { ProductFirstImageComponent } from '../../../components/product-first-image/product-first-image.component';

/**
 * Always three decimals, with a decimal comma: 1.2 becomes "1,200 Kg". Angular throws if the
 * locale data for "pt" isn't registered.
 */
const kilograms = (weight: number) => `${formatNumber(weight, 'pt', '1.3-3')} Kg`;

/** The ordered quantity, or the picked one as soon as there is one. */
export function quantityOf(line: OrderLineModel): string {
  const { sold, quantity, quantity_fulfilled } = line;
  // A picked quantity of 0 counts as not picked yet, so the ordered one is shown. For goods not
  // priced by the kilo, the picked number is rounded to whole pieces: 2.5 becomes "3".
  if (quantity_fulfilled > 0)
    return isPricedByKilo(sold) ? kilograms(quantity_fulfilled) : String(Math.round(quantity_fulfilled));
  // A broken number is no count of pieces, but the weight of goods that staff has added.
  return isCountedInPortions(sold) || quantity % 1 ? kilograms(orderedWeight(line)) : String(quantity);
}

/** One product of an order with what it costs, or a discount. */
@Component({
  selector: 'qov-order-line',
  imports: [CurrencyPipe, ProductFirstImageComponent],
  template: `
    @let bought = line();
    <div class="line" role="group" [attr.aria-disabled]="mark() ? true : null">
      @if (!isDiscount()) {
        <div class="picture"><qov-product-first-image [product]="bought.product ?? null" /></div>
      }
      <div class="facts">
        <p class="name">{{ bought.product_name }}</p>
        @if (!isDiscount() || bought.quantity > 1) {
          <p>
            <span class="muted">
              Quantidade <b>{{ quantity() }}</b>
            </span>
            @if (isDiscount()) {
              <span class="saved">{{ -bought.unit_price | currency: 'BRL' }}</span>
            } @else {
              <span>
                {{ bought.unit_price | currency: 'BRL' }}<small>{{ isWeighed() ? '/kg' : '' }}</small>
              </span>
            }
          </p>
        }
        <p>
          <span class="muted">{{ isDiscount() ? 'Desconto' : 'Subtotal' }}</span>
          <strong [class.saved]="isDiscount()">{{ amount() | currency: 'BRL' }}</strong>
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

  /**
   * The order's page sorts by the same test, so both agree on which lines are discounts.
   */
  protected readonly isDiscount = computed(() => !this.line().product_id);
  /**
   * Decides whether "/kg" follows the unit price. It depends on how the product is priced, not on
   * how the quantity is shown: that can be a number of pieces all the same.
   */
  protected readonly isWeighed = computed(() => isPricedByKilo(this.line().sold));
  protected readonly quantity = computed(() => quantityOf(this.line()));
  protected readonly amount = computed(() => {
    const { collected, replaced, cancelled, total, total_fullfilled } = this.line();
    // Once a line is collected, replaced or cancelled, the fulfilled total applies, even if it is
    // 0. Before that, the ordered total does.
    return collected || replaced || cancelled ? total_fullfilled : total;
  });
  /** The reason why the customer doesn't get the product. */
  protected readonly mark = computed(() => {
    // A replaced line that was collected nevertheless gets no "substituído". If a line is both
    // replaced and cancelled but not collected, the replacement is what the customer reads. Any
    // mark also sets aria-disabled on the line.
    const { collected, replaced, cancelled } = this.line();
    if (replaced && !collected) return 'substituído';
    return cancelled ? 'Cancelado' : undefined;
  });
}
