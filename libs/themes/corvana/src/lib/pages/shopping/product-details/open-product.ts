import type { ModalController } from '@ionic/angular/modal-controller';
import type { ProductModel } from '@qov/plugins/store';

let opening: Promise<void> | undefined;

/**
 * Shows a product with all its details. Its page shows cards itself, so it is loaded when one is tapped;
 * impatient taps meanwhile open it once.
 */
export function openProduct(modals: ModalController, product: ProductModel): Promise<void> {
  return (opening ??= open(modals, product.id).finally(() => (opening = undefined)));
}

async function open(modals: ModalController, productId: string): Promise<void> {
  const { ProductDetailsPage } = await import('./product-details.page');
  const modal = await modals.create({ component: ProductDetailsPage, componentProps: { productId } });
  await modal.present();
}
