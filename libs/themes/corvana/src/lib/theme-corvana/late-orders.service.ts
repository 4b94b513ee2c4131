import { effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ShoppingCartService } from '@qov/plugins/store';
import { customerId, Dialogs } from '../kit';

const CONFIRMATION = '/checkout/order-success/';

/** Shows customers the orders of theirs that they have not seen yet: the app was closed, or the network was gone. */
@Injectable({ providedIn: 'root' })
export class LateOrders {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavController);
  private readonly dialogs = inject(Dialogs);
  private readonly customer = customerId();
  /** Orders that are still to be shown, one after the other. */
  private readonly orders = signal<{ id: string; user?: string }[]>([]);

  constructor() {
    inject(ShoppingCartService).lateOrders.subscribe((order) =>
      this.orders.update((orders) =>
        orders.some(({ id }) => id === order.id) ? orders : [...orders, order],
      ),
    );
    effect(() => {
      const next = this.orders().find(({ user }) => user === this.customer());
      // The navigation of the app's start or of a sign-in may cancel the one in `show`, which is repeated after it.
      const isInShop = this.router.lastSuccessfulNavigation() && !this.router.url.startsWith('/auth/');
      if (isInShop && next) untracked(() => void this.show(next.id));
    });
  }

  private async show(id: string): Promise<void> {
    const page = `${CONFIRMATION}${id}`;
    if (this.router.url === page) {
      this.orders.update((orders) => orders.filter((order) => order.id !== id));
      return;
    }
    // The customer is still looking at the confirmation of another order.
    if (this.router.url.startsWith(CONFIRMATION)) return;
    // Open modals and questions belong to the cart that has become this order.
    await this.dialogs.closeAll();
    await this.navigation.navigateRoot(page, { replaceUrl: true });
  }
}
