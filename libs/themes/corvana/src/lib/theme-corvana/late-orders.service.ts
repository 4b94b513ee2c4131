import { effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ShoppingCartService } from '@qov/plugins/store';
import { customerId, Dialogs } from '../kit';

/** Shows customers an order of theirs whose answer never came: the app was closed, or the network was gone. */
@Injectable({ providedIn: 'root' })
export class LateOrders {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavController);
  private readonly dialogs = inject(Dialogs);
  private readonly customer = customerId();
  private readonly order = signal<{ id: string; user?: string } | undefined>(undefined);

  constructor() {
    inject(ShoppingCartService).lateOrders.subscribe((order) => this.order.set(order));
    effect(() => {
      const order = this.order();
      // The navigation of the app's start or of a sign-in may cancel the one in `show`, which is repeated after it.
      const isInShop = this.router.lastSuccessfulNavigation() && !this.router.url.startsWith('/auth/');
      if (isInShop && order && order.user === this.customer()) untracked(() => void this.show(order.id));
    });
  }

  private async show(id: string): Promise<void> {
    const page = `/checkout/order-success/${id}`;
    if (this.router.url === page) return this.order.set(undefined);
    // Open modals and questions belong to the cart that has become this order.
    await this.dialogs.closeAll();
    await this.navigation.navigateRoot(page, { replaceUrl: true });
  }
}
