import { computed, DestroyRef, Directive, inject, input, type OnChanges } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { isPricedByKilo } from '@qov/core/data';
import { AuthUserService, NumberToolsService } from '@qov/core/services';
import { Subscription } from 'rxjs';
import type { ProductModel } from '../../data/models/Product.model';
import { InventoryService } from '../../data/services/inventory.service';

/** Only a larger saving gets a badge. */
const LEAST_SALE_PERCENTAGE = 5;

const asText = (price: unknown) => (Number(price) ? String(price) : undefined);

/** The price of a product for the customer, and the higher price to strike through where there is one. */
export function shownPrices(product: ProductModel): { current?: string; old?: string } {
  const [full, discount] = [asText(product.getFullPrice()), asText(product.getDiscountPrice())];
  return discount && Number(discount) < Number(full)
    ? { current: discount, old: full }
    : { current: full ?? discount };
}

/** Base of the product cards: prices of the chosen store, the sale badge, the customer. */
@Directive()
export abstract class BaseProductAComponent implements OnChanges {
  /** Without a product the card stands for one that is still loading. */
  readonly product = input<ProductModel>();

  protected readonly numberTools = inject(NumberToolsService);
  private readonly stock = inject(InventoryService);
  private following = Subscription.EMPTY;

  readonly user = toSignal(inject(AuthUserService).userChanges, { initialValue: null });

  private readonly prices = computed(() => {
    const product = this.product();
    return product ? shownPrices(product) : {};
  });
  /** The saving in whole per cent; empty when it is not worth a badge. */
  readonly salePercentage = computed(() => {
    const { current, old } = this.prices();
    if (!old) return '';
    const saved = this.numberTools.getPercentageBetweenPrices(Number(old), Number(current));
    // 5,5 % must not fall to 5,4999… on its way through binary fractions.
    const percentage = Math.round(Number(saved.toFixed(6)));
    return percentage > LEAST_SALE_PERCENTAGE ? String(percentage) : '';
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.following.unsubscribe());
  }

  /** A list that is read again gives the card another record of the product, which needs its stock and prices. */
  ngOnChanges(): void {
    const product = this.product();
    this.following.unsubscribe();
    if (!product) return;
    this.following = this.stock
      .followInventory(product)
      .subscribe((inventory) => (product.inventory = inventory ? [inventory] : []));
  }

  // This app doesn't use the members below.

  readonly display_pricing = computed(() => this.prices().current);
  readonly old_pricing = computed(() => this.prices().old);
  readonly unit = computed(() => (isPricedByKilo(this.product()) ? 'Kg' : 'Un.'));
}
