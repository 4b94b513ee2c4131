/*
 * Shows a link to the cart with the number of units in it, and no link while that number is 0. The
 * count follows the cart service's change stream, whereas the link's target is fixed once, from
 * the URL at the time the component is created. For '/home/offers?x=1' the split gives 'home' at
 * index 1, so the link leads to '/home/cart'. Two further methods open the filters and the cart as
 * dialogs.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLinkWithHref } from '@ionic/angular/ion-router-link';
import { ShoppingCartService } from '@qov/plugins/store';
import { map } from 'rxjs';
import { cart } from '../../first-icons';
import { Dialogs } from '../../kit';

/** The bar that leads to the cart as soon as something lies in it. Belongs into the page's `ion-footer`. */
@Component({
  selector: 'qov-footer-a1',
  imports: [IonBadge, IonIcon, IonRouterLinkWithHref, RouterLink],
  template: `
    @let quantity = cartQty();
    @if (quantity > 0) {
      <a [routerLink]="cartUrl">
        <span class="cart" aria-hidden="true">
          <ion-icon [icon]="icons.cart" />
          <ion-badge>{{ quantity }}</ion-badge>
        </span>
        Ver carrinho
        <ion-icon class="counterweight" [icon]="icons.cart" />
      </a>
    }
    <!-- Not a live region: the product's own count tells of each change. -->
    <span class="visually-hidden">
      @if (quantity > 0) {
        {{ quantity }} {{ quantity === 1 ? 'item' : 'itens' }} no carrinho
      }
    </span>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      background: var(--qov-page);
    }
    a {
      display: flex;
      align-items: center;
      justify-content: space-between;
      height: 52px;
      padding-inline: 22px;
      border-radius: 20px 20px 0 0;
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-weight: 700;
      text-decoration: none;
    }
    ion-icon {
      font-size: 26px;
    }
    .cart {
      display: grid;
      position: relative;
    }
    ion-badge {
      --background: var(--ion-color-secondary);
      --color: var(--ion-color-secondary-contrast);
      position: absolute;
      left: 16px;
      top: -6px;
      min-width: 20px;
      border-radius: var(--qov-radius-pill);
      font-size: 0.75rem;
    }
    .counterweight {
      visibility: hidden;
    }
  `,
})
export class FooterA1Component {
  /**
   * Must stay above `cartQty`, whose initializer already reads it.
   */
  private readonly cart = inject(ShoppingCartService);

  /**
   * `cart` is the imported icon here, not the service in `this.cart`.
   */
  protected readonly icons = { cart };
  /**
   * The emitted value is ignored: each change is just the signal to ask the service for its count
   * again. The bar stays hidden at 0 until the first emission, and a missing count is also taken
   * as 0. `toSignal` ends the subscription when the component is destroyed.
   */
  protected readonly cartQty = toSignal(
    this.cart.cartItemsChanges.pipe(map(() => this.cart.getUnitCount() ?? 0)),
    { initialValue: 0 },
  );

  /** The cart opens in the app's tab `home` if the customer is there, so that going back leads to the same page. */
  protected readonly cartUrl =
    inject(Router).url.split(/[/?#]/)[1] === 'home' ? '/home/cart' : '/shopping/cart';

  // This app doesn't use the members below.

  private readonly dialogs = inject(Dialogs);

  /**
   * Loads the dialog's code on demand, so the footer, which sits on pages, doesn't pull it in at
   * the start. A static import of `openFilters` would undo that. If loading fails, the returned
   * promise rejects and no dialog opens.
   */
  async openCatalogFiltersModal(): Promise<void> {
    const { openFilters } = await import('../filters-modal/filters-modal.component');
    await openFilters(this.dialogs);
  }

  async openCartModal(): Promise<void> {
    // The page is imported on demand as well, and shown in a dialog without a change of route.
    const { CartPage } = await import('../../pages/shopping/cart/cart.page');
    await this.dialogs.open(CartPage, { name: 'Meu Carrinho' });
  }
}
