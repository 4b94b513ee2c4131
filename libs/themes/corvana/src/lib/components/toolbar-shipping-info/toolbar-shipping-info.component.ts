/*
 * Shows the address nickname of the cart's current warehouse on a button, or "Selecionar Loja"
 * while there is none. A tap hands over to the StoreQuestion service and takes nothing back from
 * it. The label changes when one of the cart's two streams emits and the warehouse is read again.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ShoppingCartService } from '@qov/plugins/store';
import { map, merge } from 'rxjs';
import { chevronDown, location } from '../../first-icons';
import { StoreQuestion } from '../../theme-corvana/store-question.service';

/** Names the store that the customer buys from, and lets them choose another. */
@Component({
  selector: 'qov-toolbar-shipping-info',
  imports: [IonIcon],
  template: `
    <button type="button" aria-haspopup="dialog" (click)="openModal()">
      <ion-icon [icon]="icons.location" />
      @let warehouse = cartWarehouse();
      <span>{{ warehouse ? warehouse.address?.nickname : 'Selecionar Loja' }}</span>
      <ion-icon [icon]="icons.chevronDown" />
    </button>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
    button {
      display: flex;
      align-items: center;
      gap: 6px;
      max-width: 100%;
      min-height: 44px;
      padding-block: var(--qov-space-1);
      font-weight: 600;
    }
    span {
      line-height: 1.2;
      text-wrap: balance;
    }
    ion-icon {
      flex: none;
      color: var(--ion-color-primary);
      font-size: 18px;
    }
  `,
})
export class ToolbarShippingInfoComponent {
  private readonly stores = inject(StoreQuestion);
  private readonly cart = inject(ShoppingCartService);

  protected readonly icons = { chevronDown, location };
  /**
   * What the streams emit is ignored: either one is just a cue to call getWarehouse() afresh.
   * Until the first cue the signal is undefined, which the template treats like a cart without a
   * warehouse.
   */
  protected readonly cartWarehouse = toSignal(
    merge(this.cart.cartChanges, this.cart.cartWarehouseChanged).pipe(map(() => this.cart.getWarehouse())),
  );

  protected openModal(): void {
    void this.stores.ask();
  }
}
