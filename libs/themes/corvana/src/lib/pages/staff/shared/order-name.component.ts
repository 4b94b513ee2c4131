import { Component, input } from '@angular/core';
import type { OrderModel } from '@qov/plugins/store';

/** The customer's name and the order number, for rows of staff lists. Projected content follows the number. */
@Component({
  selector: 'qov-order-name',
  template: `
    <b>{{ order().user?.name }}</b>
    <span class="muted">
      <span>(#{{ order().order_num }})</span>
      <ng-content />
    </span>
  `,
  styles: `
    b {
      display: block;
      font-size: var(--qov-text-l);
      line-height: 1.2;
      overflow-wrap: anywhere;
      text-transform: capitalize;
      text-wrap: balance;
    }
    .muted {
      display: flex;
      flex-wrap: wrap;
      column-gap: var(--qov-space-2);
      line-height: 1.35;
    }
  `,
})
export class OrderNameComponent {
  readonly order = input.required<OrderModel>();
}
