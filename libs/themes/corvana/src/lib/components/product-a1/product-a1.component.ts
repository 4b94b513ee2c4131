import { Component, computed, inject } from '@angular/core';
import { BaseProductAComponent } from '@qov/plugins/store';
import { BtnAddToCartA1Component } from '../btn-add-to-cart-a1/btn-add-to-cart-a1.component';
import { PricingA1Component } from '../pricing-a1/pricing-a1.component';
import { ProductFirstImageComponent } from '../product-first-image/product-first-image.component';
import { ProductOpener } from '../product-opener.service';
import { HeartButtonComponent } from './heart-button.component';

/** A product as a row. Rows that follow each other make one white card. */
@Component({
  selector: 'qov-product-a1',
  imports: [BtnAddToCartA1Component, HeartButtonComponent, PricingA1Component, ProductFirstImageComponent],
  templateUrl: './product-a1.component.html',
  styleUrls: ['./product-card.css', './product-a1.component.css'],
  host: {
    '[class.on-sale]': 'product()?.is_in_promotion',
    '[class.club-priced]': 'product()?.is_in_exclusive_promotion',
  },
})
export class ProductA1Component extends BaseProductAComponent {
  private readonly opener = inject(ProductOpener);

  protected readonly isCustomer = computed(() => {
    const user = this.user();
    return user !== null && !user.is_guest && !user.username?.startsWith('guest_');
  });

  protected async openModalProduct(): Promise<void> {
    await this.opener.open(this.product()!);
  }
}
