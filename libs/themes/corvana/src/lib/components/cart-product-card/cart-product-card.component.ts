import { CurrencyPipe } from '@angular/common';
import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { CartItemModel } from '@qov/plugins/store';
import { close, createOutline } from 'ionicons/icons';
import { BtnAddToCartA1Component } from '../btn-add-to-cart-a1/btn-add-to-cart-a1.component';
import { BuyControl } from '../buy-control';
import { PricingA1Component } from '../pricing-a1/pricing-a1.component';
import { ProductFirstImageComponent } from '../product-first-image/product-first-image.component';
import { ProductOpener } from '../product-opener.service';
import { amountSize } from './amount-size';

/** A product in the cart: its price, how many of it, and what they come to. */
@Component({
  selector: 'qov-cart-product-card',
  imports: [BtnAddToCartA1Component, CurrencyPipe, IonIcon, PricingA1Component, ProductFirstImageComponent],
  templateUrl: './cart-product-card.component.html',
  styleUrls: ['./cart-line.css', './cart-product-card.component.css'],
})
export class CartProductCardComponent extends BuyControl {
  private readonly opener = inject(ProductOpener);

  /** Whether the line gets a red border: the store cannot sell it as it is. */
  readonly warning = input(false);

  protected readonly icons = { close, createOutline };
  protected readonly amountSize = amountSize;

  protected showDiscount({ total, total_without_discount }: CartItemModel): boolean {
    return Number(total_without_discount || 0) > Number(total || 0);
  }

  protected async openModalProduct(): Promise<void> {
    await this.opener.open(this.sold()!);
  }
}
