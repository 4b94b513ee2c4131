import { inject, Injectable, type Type } from '@angular/core';
import { Router } from '@angular/router';
import type { CartItemModel, ProductModel } from '@qov/plugins/store';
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

  /** The ids of the cart's lines whose options the customer has been shown. */
  private readonly asked = new Set<string>();

  /** Resolves when the page closes, or when the customer has left before it could open: to true if it had loaded. */
  async open(product: ProductModel): Promise<boolean | undefined> {
    return this.show(product, presenceSinceTap(this.router));
  }

  /** For a product in the cart whose options must be chosen: its page opens wherever the customer is by then. */
  async askForOptions(product: ProductModel): Promise<void> {
    await this.show(product, () => true);
  }

  /**
   * Opens the page of the first product that lacks an option it needs. Returns false if there is none. Each line is asked
   * about once: the page insists on a choice, unless the shop offers none.
   */
  asksForMissingOption(lines: CartItemModel[]): boolean {
    const line = lines.find(
      ({ id, product, customer_notes }) =>
        (product?.option_required ?? product?.options?.is_required) && !customer_notes && !this.asked.has(id),
    );
    if (line) void this.open(line.product!).then((hasLoaded) => hasLoaded && this.asked.add(line.id));
    return line !== undefined;
  }

  private async show({ id, name }: ProductModel, isWanted: () => boolean): Promise<boolean | undefined> {
    const page = await this.screens.load(this.loadPage!, isWanted);
    return page && this.dialogs.open<boolean>(page, { name, inputs: { productId: id }, isWanted });
  }
}
