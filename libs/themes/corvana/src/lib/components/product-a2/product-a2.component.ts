import { Component, inject } from '@angular/core';
import { BaseProductAComponent } from '@qov/plugins/store';
import { BtnAddToCartA1Component } from '../btn-add-to-cart-a1/btn-add-to-cart-a1.component';
import { PricingA1Component } from '../pricing-a1/pricing-a1.component';
import { HeartButtonComponent } from '../product-a1/heart-button.component';
import { ProductFirstImageComponent } from '../product-first-image/product-first-image.component';
import { ProductOpener } from '../product-opener.service';

/** A product as an upright card, for grids and slides. */
@Component({
  selector: 'qov-product-a2',
  imports: [BtnAddToCartA1Component, HeartButtonComponent, PricingA1Component, ProductFirstImageComponent],
  templateUrl: './product-a2.component.html',
  styleUrls: ['../product-a1/product-card.css', './product-a2.component.css'],
  host: {
    '[class.on-sale]': 'product()?.is_in_promotion',
    '[class.club-priced]': 'product()?.is_in_exclusive_promotion',
  },
})
export class ProductA2Component extends BaseProductAComponent {
  private readonly opener = inject(ProductOpener);

  protected async openModalProduct(): Promise<void> {
    await this.opener.open(this.product()!);
  }
}
