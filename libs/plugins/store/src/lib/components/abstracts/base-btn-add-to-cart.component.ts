import { computed, DestroyRef, Directive, inject, input, output, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ErrorResponse, isLimitedByWeight, whyFailed } from '@qov/core/data';
import { AnalyticsService } from '@qov/core/services';
import { map, type Observable } from 'rxjs';
import type { CartItemModel } from '../../data/models/CartItem.model';
import type { InventoryModel } from '../../data/models/Inventory.model';
import type { ProductModel } from '../../data/models/Product.model';
import { WantedAmounts } from '../../data/services/cart/wanted-amounts';
import { InventoryService } from '../../data/services/inventory.service';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';
import { portionWeight, reachedLimit, weightOf, weightText } from './purchase-limits';

/**
 * Base of the controls that put a product into the cart. Taps show at once, on every control of the product, and are
 * sent together.
 */
@Directive()
export abstract class BaseBtnAddToCartComponent implements OnInit {
  readonly product = input<ProductModel>();
  readonly cartItem = input<CartItemModel>();
  readonly customer_notes = input<string | null>(null);
  readonly noModal = input(false);
  readonly showQty = input(true);
  readonly showLimits = input(false);
  readonly isDiscount = input(false);
  /** Whether to read the whole cart again after each change, because the cart page shows its totals. */
  readonly isCart = input(false);

  readonly outputCartItem = output<CartItemModel | null>();

  protected readonly cartService = inject(ShoppingCartService);
  private readonly analytics = inject(AnalyticsService);
  private readonly stock = inject(InventoryService);
  private readonly wanted = inject(WantedAmounts);
  private readonly destroyRef = inject(DestroyRef);

  /** The product that is sold here: the given one, else the line's. */
  readonly sold = computed(() => this.product() ?? this.cartItem()?.product ?? undefined);
  /** The cart's line of the product, while there is one. */
  protected readonly line = computed(() => {
    const lines = this.cartService.cartItems() ?? [];
    return (
      lines.find(({ id }) => id === this.cartItem()?.id) ??
      lines.find(({ product }) => product && product.id === this.sold()?.id)
    );
  });

  private readonly storeInventory = signal<InventoryModel | undefined>(undefined);
  /** The product's own inventory record first: each read of the cart brings the latest one with its products. */
  readonly inventory = computed(() => this.sold()?.getSingleInventory() ?? this.storeInventory());
  private readonly inventoryLoaded = signal(false);
  /** Undefined while the app, at its start, still looks for a store: customers must not be asked for one yet. */
  readonly canShop = toSignal(
    this.cartService.cartChanges.pipe(
      map(() => this.cartService.canShop() || (this.cartService.initializing ? undefined : false)),
    ),
  );
  readonly unavailable = computed(() => this.inventoryLoaded() && !this.inventory()?.is_available);
  readonly loadingButton = computed(
    () => !this.inventoryLoaded() || !this.cartService.cartItems() || this.canShop() === undefined,
  );

  private readonly quantity = computed(() => Number(this.line()?.quantity ?? 0));
  private readonly change = computed(() => this.wanted.changeOf(this.sold()?.id));
  readonly amountToCommit = computed(() => this.change()?.by ?? 0);
  readonly amountInCartCommitted = computed(() => this.change()?.from ?? this.quantity());
  readonly amountInCart = computed(() => this.amountInCartCommitted() + this.amountToCommit());
  readonly committingAmount = computed(() => this.change()?.isSending ?? false);

  private readonly limit = computed(() => {
    const product = this.sold();
    return product && reachedLimit(product, this.amountInCart(), this.inventory());
  });
  readonly overLimits = computed(() => this.limit()?.over ?? false);
  readonly overLimitMessage = computed(() => this.limit()?.message);
  /** Undefined for an amount of 0. */
  readonly weightAmountInCart = computed(() =>
    this.amountInCart() > 0 ? weightText(weightOf(this.sold(), this.amountInCart())) : undefined,
  );

  readonly discount = computed(() => {
    const line = this.isDiscount() ? this.cartItem() : undefined;
    return (
      line && {
        name: line.data?.name as string,
        price: -Number(line.total),
        qty: line.quantity,
        base_price: -Number(line.price),
      }
    );
  });

  ngOnInit(): void {
    const product = this.sold();
    if (this.isDiscount() || !product) return;
    this.stock
      .followInventory(product)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((inventory) => {
        this.storeInventory.set(inventory);
        this.inventoryLoaded.set(true);
      });
    this.cartService.cartItemsChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => {
      const line = this.line();
      if (line && !this.change()) this.emitLine(line);
    });
  }

  /** One tap: one more or one less. */
  onButtonClick(qty: 1 | -1 = 1): void {
    const nothingLeft = qty < 0 && this.amountInCart() <= 0;
    if (this.committingAmount() || nothingLeft) return;
    this.wanted.tap(this.sold()!.id, this.amountInCartCommitted(), qty);
    if (qty > 0 && this.isMaxQtyReached()) void this.showMaxAlert();
    this.startTimer();
  }

  /** The taps are sent even after the screen was left. */
  startTimer(): void {
    this.wanted.sendLater(this.sold()!.id, () => this.commit());
  }

  private commit(): void {
    const amount = this.amountToCommit();
    // Another phone may have taken the line out, or put it in, since the first tap.
    const line = this.line();
    if (amount > 0) {
      if (line) this.increaseQty();
      else this.addToCart();
    } else if (!line) {
      this.wanted.end(this.sold()!.id, this.change()!, !this.amountInCart());
    } else if (this.quantity() + amount > 0) {
      this.decreaseQty();
    } else {
      this.removeFromCart(false, amount);
    }
  }

  addToCart(): void {
    const product = this.sold()!;
    this.send(
      (amount) => this.cartService.addToCart(product, amount, {}, this.isCart(), this.customer_notes()),
      (line) => {
        this.analyticsEvent('AddToCart');
        if (line) this.emitLine(line);
      },
    );
  }

  increaseQty(): void {
    const line = this.line()!;
    this.send((amount) => this.cartService.increaseProductQty(line, amount, this.isCart()));
  }

  decreaseQty(): void {
    const line = this.line();
    if (!line) return;
    this.send(
      (amount) => this.cartService.reduceProductQty(line, -amount, this.isCart()),
      (left) => {
        if (!left) this.reportRemoval();
      },
    );
  }

  removeFromCart(isCart = false, amount = -this.amountInCartCommitted()): void {
    const line = this.line();
    if (!line) return;
    this.send(
      () => this.cartService.removeFromCart(line, this.isCart() || isCart),
      () => this.reportRemoval(),
      amount,
    );
  }

  private reportRemoval(): void {
    this.analyticsEvent('RemoveFromCart', 'trackCustom');
    this.emitLine(null);
  }

  /** Sends a change of the amount. Once the server has answered, the control shows the cart's line again. */
  private send(
    request: (amount: number) => Observable<CartItemModel | undefined>,
    done: (line: CartItemModel | undefined) => void = () => undefined,
    amount = this.amountToCommit(),
  ): void {
    const productId = this.sold()!.id;
    // Noted first: the cart may start the request at once, and then announce the new quantity.
    const change = this.wanted.startSending(productId, this.amountInCartCommitted(), amount);
    request(amount).subscribe({
      next: (line) => {
        // After a lost answer, or a change on another phone, the cart may hold another amount than the one shown so far.
        this.wanted.end(productId, change, Number(line?.quantity ?? 0) === change.from + change.by);
        done(line);
      },
      error: (failure: unknown) => {
        // The answer may have been lost after the server had made the change.
        const isMade = whyFailed(failure).leavesDoubt && this.quantity() === change.from + change.by;
        const isStillWanted = this.wanted.end(productId, change, isMade);
        if (isStillWanted && !isMade && failure instanceof ErrorResponse) this.tellRefusal(failure);
      },
    });
  }

  private emitLine(line: CartItemModel | null): void {
    if (!this.destroyRef.destroyed) this.outputCartItem.emit(line);
  }

  isMaxQtyReached(): boolean {
    return this.limit() !== undefined;
  }

  analyticsEvent(event: 'AddToCart' | 'RemoveFromCart', eventType: string | null = null): void {
    this.analytics.productEvent(event, this.sold()!, eventType);
  }

  /** For themes to override: shows why a change was refused, or that it got no answer. */
  protected tellRefusal(_failure: ErrorResponse): void {}

  async showMaxAlert(): Promise<void> {}

  // This app doesn't use the members below.

  readonly itemLimit = computed(() => this.limit()?.itemLimit);
  readonly maxQtyPerSale = computed(
    () => `${this.inventory()?.max_quantity_per_sale ?? 0} ${isLimitedByWeight(this.sold()) ? 'kg' : 'un'}`,
  );
  readonly cartWeight = computed(() => portionWeight(this.sold()));

  async showMaxToaster(): Promise<void> {}

  getCantShopRedirect(): string {
    return this.cartService.cantShopRedirect();
  }
}
