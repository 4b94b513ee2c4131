import type { ModalController } from '@ionic/angular/modal-controller';
import type { ProductModel } from '@qov/plugins/store';

/** Shows a product with all its details. Its page shows cards itself and comes when the first of them is tapped. */
export async function openProduct(modals: ModalController, product: ProductModel): Promise<void> {
  const { ProductDetailsPage } = await import('./product-details.page');
  const modal = await modals.create({
    component: ProductDetailsPage,
    componentProps: { productId: product.id },
  });
  await modal.present();
}
