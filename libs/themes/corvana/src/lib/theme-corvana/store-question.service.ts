import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ShoppingCartService } from '@qov/plugins/store';
import { destinationOf, Dialogs, presenceSinceTap, ScreenLoader } from '../kit';
import type { StoreChoice } from '../pages/shopping/select-warehouse/select-warehouse.page';

/** Asks the customer to choose a store. Further calls do nothing while the question is open. */
@Injectable({ providedIn: 'root' })
export class StoreQuestion {
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(ScreenLoader);
  private readonly cart = inject(ShoppingCartService);
  private readonly router = inject(Router);
  isOpen = false;

  async ask(options?: StoreChoice, isWanted = presenceSinceTap(this.router)): Promise<void> {
    const page = await this.screens.load(
      () => import('../pages/shopping/select-warehouse/select-warehouse.page'),
      isWanted,
    );
    if (!page || this.isOpen) return;
    this.isOpen = true;
    try {
      await page.chooseStore(this.dialogs, options, isWanted);
      // Closed for another page, the question has no answer yet.
      if (isWanted() && !this.dialogs.isClosingAll) this.cart.acceptStore();
    } finally {
      this.isOpen = false;
    }
  }

  /** For a question that no tap has caused. It is dropped if it would cover a sign-in or the staff's screens. */
  async askInTurn(isNeeded: () => boolean, options?: StoreChoice): Promise<void> {
    const isInShop = () => !/^\/(auth|staff)\b/.test(destinationOf(this.router));
    await this.dialogs.inTurn(async () => {
      if (isNeeded()) await this.ask(options, isInShop);
    });
  }
}
