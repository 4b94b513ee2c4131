/*
 * Shows who receives an order, as a card that takes the whole order as its one input. The slot
 * line appears only if the order has a booking slot, the address is left to the nested address
 * component, and the phones are worked out again when the order changes.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { OrderModel } from '@qov/plugins/store';
import { SlotLineComponent } from '../shared';
import { DeliveryAddressComponent } from './delivery-address.component';
import { DeliveryHelperService } from './services/delivery-helper.service';

/** The customer of a delivery: name, booking slot, address and phones. */
@Component({
  selector: 'qov-customer-card',
  imports: [DeliveryAddressComponent, SlotLineComponent],
  host: { class: 'card panel' },
  template: `
    <h3>{{ order().user?.name }}</h3>
    @if (order().booking_slot; as slot) {
      <qov-slot-line bare [slot]="slot" />
    }
    <qov-delivery-address [order]="order()" />
    @if (phones().length) {
      <div class="phones">
        @for (phone of phones(); track phone) {
          <p>{{ phone }}</p>
        }
      </div>
    }
  `,
  styles: `
    :host {
      overflow-wrap: anywhere;
    }
    h3 {
      text-transform: capitalize;
    }
    .phones {
      display: flex;
      flex-wrap: wrap;
      gap: var(--qov-space-2);
    }
    .phones p {
      flex: 1 1 auto;
      padding: var(--qov-space-2) var(--qov-space-3);
      border-radius: var(--qov-radius-pill);
      background: var(--ion-color-light);
      font-weight: 700;
      text-align: center;
    }
  `,
})
export class CustomerCardComponent {
  private readonly helper = inject(DeliveryHelperService);

  readonly order = input.required<OrderModel>();

  /**
   * The customer's own phone comes first, then the one that the helper gets for the order. Missing
   * and empty numbers are dropped, so with neither of them the template leaves out the whole phone
   * block.
   */
  protected readonly phones = computed(() =>
    [this.order().user?.phone, this.helper.getPhone(this.order())].filter((phone) => !!phone),
  );
}
