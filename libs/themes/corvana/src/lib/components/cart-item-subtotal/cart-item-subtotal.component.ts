/*
 * Multiplies a cart line's unit price by its quantity and hands the product to the price component
 * as text.
 */
import { Component, computed } from '@angular/core';
import { BaseCartItemSubtotalComponent } from '@qov/plugins/store';
import { PricingA1Component } from '../pricing-a1/pricing-a1.component';

/** The price of all units of one product in the cart. This app doesn't use it. */
@Component({
  selector: 'qov-cart-item-subtotal',
  imports: [PricingA1Component],
  template: `
    @if (subtotal(); as subtotal) {
      subtotal: <qov-pricing-a1 [hardcoded_price]="subtotal" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: baseline;
      gap: var(--qov-space-1);
    }
  `,
})
export class CartItemSubtotalComponent extends BaseCartItemSubtotalComponent {
  /**
   * Without a line the quantity becomes NaN, which is not above 0, so the result is undefined and
   * the template stays empty, as for quantity 0. A price of 2.5 and a quantity of 3 give '7.5'.
   */
  protected readonly subtotal = computed(() => {
    const line = this.line();
    const quantity = Number(line?.quantity);
    return line && quantity > 0 ? String(Number(line.price) * quantity) : undefined;
  });
}
