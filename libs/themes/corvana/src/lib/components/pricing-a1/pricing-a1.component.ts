import { CurrencyPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { shownPrices, type ProductModel } from '@qov/plugins/store';

const UNITS: Record<string, string> = {
  BY_WEIGHT: '/kg',
  WEIGHT_BY_UNIT: '/kg',
  UNIDADE: '(unid)',
  REGULAR: '(unid)',
};

/** A product's current price with its unit and the price before a discount, or an amount that the caller gives. */
@Component({
  selector: 'qov-pricing-a1',
  imports: [CurrencyPipe],
  templateUrl: './pricing-a1.component.html',
  styleUrl: './pricing-a1.component.css',
  host: {
    '[class.small]': 'size() === "small"',
    '[class.x-small]': 'size() === "x-small"',
    '[style.color]': 'ink()',
  },
})
export class PricingA1Component {
  readonly product = input<ProductModel>();
  readonly size = input<'' | 'small' | 'x-small'>('');
  /** A colour of the theme's palette. */
  readonly color = input('default');
  /** An amount that shows in place of the product's price. */
  readonly hardcoded_price = input<string | number>();

  /** The product whose price shows; undefined if the caller has set an amount. */
  private readonly priced = computed(() =>
    String(this.hardcoded_price() ?? '') ? undefined : this.product(),
  );
  private readonly prices = computed(() => {
    const product = this.priced();
    return product ? shownPrices(product) : { current: this.hardcoded_price(), old: undefined };
  });
  protected readonly display_pricing = computed(() => this.prices().current);
  protected readonly old_pricing = computed(() => this.prices().old);
  protected readonly unit = computed(() => {
    const product = this.priced();
    return product && UNITS[(product.unit_type || 'regular').toUpperCase()];
  });
  protected readonly isClubPrice = computed(() => {
    const product = this.priced();
    return product && hasClubPrice(product);
  });
  protected readonly ink = computed(() => {
    const color = this.color();
    return color && color !== 'default' ? `var(--ion-color-${color})` : null;
  });
}

/** Products in lists come without `is_in_exclusive_promotion`; their inventory has the club price. */
function hasClubPrice(product: ProductModel): boolean {
  const stock = product.is_in_exclusive_promotion === undefined && product.getSingleInventory();
  if (!stock) return Boolean(product.is_in_exclusive_promotion);
  const club = Number(stock.get_exclusive_pricing_sale);
  return club > 0 && club < Number(stock.get_pricing_list);
}
