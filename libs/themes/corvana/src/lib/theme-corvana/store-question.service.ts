import { inject, Injectable } from '@angular/core';
import { ShoppingCartService } from '@qov/plugins/store';
import { Dialogs, ScreenLoader } from '../kit';

/** Asks the customer to choose a store. Further calls do nothing while the question is open. */
@Injectable({ providedIn: 'root' })
export class StoreQuestion {
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(ScreenLoader);
  private readonly cart = inject(ShoppingCartService);
  isOpen = false;

  async ask(options?: { firstPick: boolean; preventClose: boolean }): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    try {
      const page = await this.screens.load(
        () => import('../pages/shopping/select-warehouse/select-warehouse.page'),
      );
      if (!page) return;
      await page.chooseStore(this.dialogs, options);
      this.cart.acceptStore();
    } finally {
      this.isOpen = false;
    }
  }
}
