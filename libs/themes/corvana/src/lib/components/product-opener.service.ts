import { inject, Injectable, type Type } from '@angular/core';
import type { ProductModel } from '@qov/plugins/store';
import { Dialogs, ScreenLoader } from '../kit';

/**
 * Shows a product with all its details. The page for that shows cards, and cards open it: so the theme hands
 * its code in from above.
 */
@Injectable({ providedIn: 'root' })
export class ProductOpener {
  private readonly dialogs = inject(Dialogs);
  private readonly screens = inject(ScreenLoader);

  loadPage?: () => Promise<Type<unknown>>;

  /** Resolves when the page closes. */
  async open({ id, name }: ProductModel): Promise<void> {
    const page = await this.screens.load(this.loadPage!);
    if (page) await this.dialogs.open(page, { name, inputs: { productId: id } });
  }
}
