import { inject, Injectable, type Type } from '@angular/core';
import { Router } from '@angular/router';
import type { ProductModel } from '@qov/plugins/store';
import { Dialogs, presenceSinceTap, ScreenLoader } from '../kit';

/**
 * Opens the details page of a product. That page contains product cards, which in turn open it: the theme sets
 * `loadPage`, since an import here would be circular.
 */
@Injectable({ providedIn: 'root' })
export class ProductOpener {
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(ScreenLoader);
  private readonly router = inject(Router);

  loadPage?: () => Promise<Type<unknown>>;

  /** Resolves when the page closes, or when the customer has left before it could open. */
  async open(product: ProductModel): Promise<void> {
    await this.show(product, presenceSinceTap(this.router));
  }

  /** For a product in the cart whose options must be chosen: its page opens wherever the customer is by then. */
  async askForOptions(product: ProductModel): Promise<void> {
    await this.show(product, () => true);
  }

  private async show({ id, name }: ProductModel, isWanted: () => boolean): Promise<void> {
    const page = await this.screens.load(this.loadPage!, isWanted);
    if (page) await this.dialogs.open(page, { name, inputs: { productId: id }, isWanted });
  }
}
