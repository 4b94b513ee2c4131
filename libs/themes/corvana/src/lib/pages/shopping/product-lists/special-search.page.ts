import { Component, input } from '@angular/core';
import { BaseProductDisplayComponent } from './base-product-display.component';
import { ProductDisplayComponent } from './product-display.component';

/** The products of some brands. */
@Component({
  selector: 'qov-market-special-search',
  imports: [ProductDisplayComponent],
  template: `<qov-product-display heading="Marcas em Destaque" [of]="list" />`,
})
export class SpecialSearchPage extends BaseProductDisplayComponent {
  /** Query parameter with one or more brands, separated by commas. */
  readonly brand = input<string>();

  protected override filter() {
    return { brand__in: this.brand() };
  }
}
