/*
 * Shows the shipping address of an order, or a short text in its place. An order that is
 * undefined, null or without an address leads to that same text, so callers need no check.
 */
import { Component, input } from '@angular/core';
import type { OrderModel } from '@qov/plugins/store';
import { AddressLinesComponent } from '../../../components/order-facts/address-lines.component';

/** Where an order is delivered. */
@Component({
  selector: 'qov-delivery-address',
  imports: [AddressLinesComponent],
  template: `
    @if (order()?.shipping_address; as address) {
      <qov-address-lines bare [address]="address" />
    } @else {
      Não Disp.
    }
  `,
  styles: `
    :host {
      display: block;
      font-weight: 500;
      line-height: 1.3;
    }
  `,
})
export class DeliveryAddressComponent {
  readonly order = input<OrderModel | null>();
}
