/*
 * Lists the products on offer in the shared layout, with count texts of its own; the base class
 * does the loading.
 */
import { Component } from '@angular/core';
import { BaseProductDisplayComponent } from './base-product-display.component';
import { ProductDisplayComponent } from './product-display.component';

/** The products that are on offer. */
@Component({
  selector: 'qov-market-best-offers',
  imports: [ProductDisplayComponent],
  template: `<qov-product-display heading="Ofertas" [of]="list" [titlePluralMap]="counted" />`,
})
export class BestOffersPage extends BaseProductDisplayComponent {
  protected readonly counted = {
    '=0': 'Nenhum Produto em oferta',
    '=1': '# Produto em oferta',
    other: '# Produtos em oferta',
  };

  /**
   * Takes the place of the base class's empty filter; the stock minimum is still added there.
   */
  protected override filter() {
    return { is_in_promotion: true, is_active: true };
  }
}
