import { computed, DestroyRef, Directive, inject, input, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AuthUserService, NumberToolsService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { combineLatest, startWith } from 'rxjs';
import type { ProductModel } from '../../data/models/Product.model';
import { FavoriteService } from '../../data/services/favorite.service';
import { InventoryService } from '../../data/services/inventory.service';
import { isWeighed } from './purchase-limits';

/** Smaller savings are no reason for a badge. */
const LEAST_SALE_PERCENTAGE = 5;

const asText = (price: unknown) => (Number(price) ? String(price) : null);

/** What every product card shares: prices of the chosen store, the sale badge, the heart. */
@Directive()
export abstract class BaseProductAComponent implements OnInit {
  readonly product = input.required<ProductModel>();

  protected readonly numberTools = inject(NumberToolsService);
  private readonly users = inject(AuthUserService);
  private readonly favorites = inject(FavoriteService);
  private readonly stock = inject(InventoryService);
  private readonly destroyRef = inject(DestroyRef);

  readonly user = signal<UserModel | null>(null);
  readonly enableFavorite = signal(true);

  private readonly fullPrice = computed(() => asText(this.product().getFullPrice()));
  private readonly discountPrice = computed(() => asText(this.product().getDiscountPrice()));
  private readonly isDiscounted = computed(
    () => this.discountPrice() !== null && Number(this.discountPrice()) < Number(this.fullPrice()),
  );
  /** The price to show. */
  readonly display_pricing = computed(() => (this.isDiscounted() ? this.discountPrice() : this.fullPrice()));
  /** The list price to strike through. */
  readonly old_pricing = computed(() => (this.isDiscounted() ? this.fullPrice() : undefined));
  readonly unit = computed(() => (isWeighed(this.product()) ? 'Kg' : 'Un.'));
  /** The saving in whole per cent; empty when it is not worth a badge. */
  readonly salePercentage = computed(() => {
    if (!this.isDiscounted()) return '';
    const saved = this.numberTools.getPercentageBetweenPrices(Number(this.fullPrice()), Number(this.discountPrice()));
    // 5,5 % must not fall to 5,4999… on its way through binary fractions.
    const percentage = Math.round(Number(saved.toFixed(6)));
    return percentage > LEAST_SALE_PERCENTAGE ? String(percentage) : '';
  });

  ngOnInit(): void {
    const product = this.product();
    this.stock
      .getInventory(product)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((inventory) => (product.inventory = inventory ? [inventory] : []));
    this.listenFavoriteChange();
  }

  /** Follows the customer and his list of favourites. */
  listenFavoriteChange(): void {
    combineLatest([this.users.userChanges, this.favorites.productListChanges.pipe(startWith(null))])
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(async ([user]) => {
        this.user.set(user);
        const product = this.product();
        product.is_favorite = await this.favorites.checkFavorite(product.id, user);
      });
  }

  async switchFavoriteState(): Promise<void> {
    const user = this.user();
    if (!user || !this.enableFavorite()) return;
    this.enableFavorite.set(false);
    const product = this.product();
    product.is_favorite = !product.is_favorite;
    this.enableFavorite.set(await this.favorites.changeFavoriteState(product, user));
  }
}
