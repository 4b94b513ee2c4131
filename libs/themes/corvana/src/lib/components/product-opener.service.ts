import { inject, Injectable, type Type } from '@angular/core';
import { Router } from '@angular/router';
import type { ProductModel } from '@qov/plugins/store';
import { Dialogs, presenceSinceTap, ScreenLoader } from '../kit';

/**
 * Shows a product with all its details. The page for that shows cards, and cards open it: so the theme hands
 * its code in from above.
 */
@Injectable({ providedIn: 'root' })
export class ProductOpener {
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(ScreenLoader);
  private readonly router = inject(Router);

  loadPage?: () => Promise<Type<unknown>>;

  /** Resolves when the page closes, or when the customer has gone on before it came. */
  async open(product: ProductModel): Promise<void> {
    await this.show(product, presenceSinceTap(this.router));
  }

  /** The same for a product that was bought and needs a choice: its page opens wherever the customer is by then. */
  async askForOptions(product: ProductModel): Promise<void> {
    await this.show(product, () => true);
  }

  private async show({ id, name }: ProductModel, isWanted: () => boolean): Promise<void> {
    const page = await this.screens.load(this.loadPage!, isWanted);
    if (page) await this.dialogs.open(page, { name, inputs: { productId: id }, isWanted });
  }
}
