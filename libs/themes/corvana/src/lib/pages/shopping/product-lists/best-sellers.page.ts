/*
 * Lists the best-selling products from an endpoint of their own, through the base class's loading
 * and the shared layout.
 */
import { Component } from '@angular/core';
import { BaseProductDisplayComponent } from './base-product-display.component';
import { ProductDisplayComponent } from './product-display.component';

/** The products that sell best. */
@Component({
  selector: 'qov-market-best-sellers',
  imports: [ProductDisplayComponent],
  template: `<qov-product-display heading="Mais Vendidos" [of]="list" />`,
})
export class BestSellersPage extends BaseProductDisplayComponent {
  protected override readonly url = '/api/store/product/bestsellers';
  /**
   * With store 7 chosen, the query gets this key with 7.
   */
  protected override readonly warehouseFilter = 'best_sellers_products__warehouse';
}
