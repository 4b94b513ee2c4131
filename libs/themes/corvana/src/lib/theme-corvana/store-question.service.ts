import { inject, Injectable } from '@angular/core';
import { Dialogs } from '../kit';

/** Asks the customer for a store. Whoever asks while the question is open adds none. */
@Injectable({ providedIn: 'root' })
export class StoreQuestion {
  private readonly dialogs = inject(Dialogs);
  private isOpen = false;

  async ask(options?: { firstPick: boolean; preventClose: boolean }): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    try {
      const { chooseStore } = await import('../pages/shopping/select-warehouse/select-warehouse.page');
      await chooseStore(this.dialogs, options);
    } finally {
      this.isOpen = false;
    }
  }
}
