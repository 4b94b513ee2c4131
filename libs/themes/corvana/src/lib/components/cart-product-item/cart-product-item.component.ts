import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { isCountedInPortions, isLimitedByWeight } from '@qov/core/data';
import type { ProductModel } from '@qov/plugins/store';
import { add, chevronUp, remove } from 'ionicons/icons';
import { chevronDown } from '../../first-icons';
import { BuyControl } from '../buy-control';
import { PricingA1Component } from '../pricing-a1/pricing-a1.component';
import { ProductFirstImageComponent } from '../product-first-image/product-first-image.component';
import { ProductOpener } from '../product-opener.service';

/**
 * A product in the cart as a compact row. A tap on it shows the buttons that change the amount.
 * This app doesn't use it.
 */
@Component({
  selector: 'qov-cart-product-item',
  imports: [IonButton, IonIcon, IonSpinner, PricingA1Component, ProductFirstImageComponent],
  templateUrl: './cart-product-item.component.html',
  styleUrl: './cart-product-item.component.css',
})
export class CartProductItemComponent extends BuyControl {
  private readonly opener = inject(ProductOpener);

  protected readonly icons = { add, chevronDown, chevronUp, remove };
  protected readonly selected = signal(false);
  protected readonly qty_in_weight = computed(() => isCountedInPortions(this.sold()));
  /** How the product is charged, if it is sold by weight. */
  protected readonly disclaimer = computed(() => {
    const measure = this.sold() && approximateMeasure(this.sold()!);
    return measure && `(Item cobrado por peso, aprox. ${measure})`;
  });

  protected toggleExpand(): void {
    this.selected.update((selected) => !selected);
  }

  override onButtonClick(qty: 1 | -1 = 1): void {
    super.onButtonClick(qty);
    if (qty > 0) this.showProductModal();
  }

  /** Opens the product's page after its first unit, if the customer must choose among options. */
  private showProductModal(): void {
    if (this.sold()?.option_required && this.amountInCart() === 1 && !this.noModal())
      void this.openModalProduct();
  }

  protected async openModalProduct(): Promise<void> {
    await this.opener.askForOptions(this.sold()!);
  }
}

function approximateMeasure(product: ProductModel): string | undefined {
  const weight = Number(product.weight);
  if (isCountedInPortions(product)) return `${product.getDiscountPrice()}/Kg`;
  if (!isLimitedByWeight(product)) return undefined;
  return `${weight < 1 ? `${Math.round(weight * 1000)}g` : `${weight}Kg`}/unidade`;
}
