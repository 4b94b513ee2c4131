import {
  computed,
  DestroyRef,
  Directive,
  inject,
  input,
  output,
  signal,
  untracked,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ErrorResponse, isLimitedByWeight } from '@qov/core/data';
import { AnalyticsService, TokenStorage } from '@qov/core/services';
import { first, fromEvent, map, race, skip, Subscription, timer, type Observable } from 'rxjs';
import type { CartItemModel } from '../../data/models/CartItem.model';
import type { InventoryModel } from '../../data/models/Inventory.model';
import type { ProductModel } from '../../data/models/Product.model';
import { InventoryService } from '../../data/services/inventory.service';
import { ShoppingCartService } from '../../data/services/shopping-cart.service';
import { portionWeight, reachedLimit, weightOf, weightText } from './purchase-limits';

/** Taps with shorter pauses between them are sent as one change. */
const TAP_PAUSE_MS = 1000;

/** How long to wait for the cart's lines after a lost answer: they show whether the change was made. */
const LINES_TIMEOUT_MS = 3000;

/**
 * Base of the controls that put a product into the cart. Taps show at once and are sent together; the server's
 * answer then replaces the amount shown.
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
  private readonly tokens = inject(TokenStorage);
  private readonly destroyRef = inject(DestroyRef);

  /** The product that is sold here: the given one, else the line's. */
  readonly sold = computed(() => this.product() ?? this.cartItem()?.product ?? undefined);
  /** The cart's line of the product, while there is one. */
  protected readonly line = signal<CartItemModel | undefined>(undefined);

  private readonly storeInventory = signal<InventoryModel | undefined>(undefined);
  /** The product's own inventory record first: each read of the cart brings the latest one with its products. */
  readonly inventory = computed(() => this.sold()?.getSingleInventory() ?? this.storeInventory());
  private readonly inventoryLoaded = signal(false);
  private readonly cartLoaded = signal(false);
  /** Undefined while the app, at its start, still looks for a store: customers must not be asked for one yet. */
  readonly canShop = toSignal(
    this.cartService.cartChanges.pipe(
      map(() => this.cartService.canShop() || (this.cartService.initializing ? undefined : false)),
    ),
  );
  readonly unavailable = computed(() => this.inventoryLoaded() && !this.inventory()?.is_available);
  readonly loadingButton = computed(
    () => !this.inventoryLoaded() || !this.cartLoaded() || this.canShop() === undefined,
  );

  readonly amountToCommit = signal(0);
  readonly amountInCartCommitted = signal(0);
  readonly amountInCart = computed(() => this.amountInCartCommitted() + this.amountToCommit());
  readonly committingAmount = signal(false);

  private readonly limit = computed(() => {
    const product = this.sold();
    return product && reachedLimit(product, this.amountInCart(), this.inventory());
  });
  readonly overLimits = computed(() => this.limit()?.over ?? false);
  readonly overLimitMessage = computed(() => this.limit()?.message);
  readonly itemLimit = computed(() => this.limit()?.itemLimit);
  readonly maxQtyPerSale = computed(
    () => `${this.inventory()?.max_quantity_per_sale ?? 0} ${isLimitedByWeight(this.sold()) ? 'kg' : 'un'}`,
  );
  readonly cartWeight = computed(() => portionWeight(this.sold()));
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

  private pause = Subscription.EMPTY;
  /** All lines of the cart, not only this product's. They are updated even while unsent taps decide what is shown. */
  private lines: CartItemModel[] = [];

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
    this.cartService.cartItemsChanges
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((items) => this.followLine(items));
  }

  private followLine(items: CartItemModel[]): void {
    this.lines = items;
    this.cartLoaded.set(true);
    // Unsent taps, or the answer to a running change, decide on the amount.
    if (untracked(this.amountToCommit) !== 0) return;
    const line = this.findLine();
    this.showLine(line);
    if (line) this.emitLine(line);
  }

  private findLine(): CartItemModel | undefined {
    const followed = this.cartItem() ?? this.line();
    const productId = this.sold()?.id;
    return (
      this.lines.find((item) => item.id === followed?.id) ??
      this.lines.find((item) => item.product && item.product.id === productId)
    );
  }

  private showLine(line: CartItemModel | undefined): void {
    this.line.set(line);
    this.amountInCartCommitted.set(Number(line?.quantity ?? 0));
  }

  /** One tap: one more or one less. */
  onButtonClick(qty: 1 | -1 = 1): void {
    const nothingLeft = qty < 0 && this.amountInCart() <= 0;
    if (this.committingAmount() || nothingLeft) return;
    this.amountToCommit.update((amount) => amount + qty);
    if (qty > 0 && this.isMaxQtyReached()) void this.showMaxAlert();
    this.startTimer();
  }

  /**
   * The taps are sent even after the screen was left, but not after a sign-in or sign-out: the cart may be another
   * user's by then.
   */
  startTimer(): void {
    const tokenAtTap = this.tokens.get().value;
    this.pause.unsubscribe();
    // Send now when the app goes to the background: the OS may kill it before the timer fires.
    this.pause = race(timer(TAP_PAUSE_MS), fromEvent(document, 'visibilitychange'))
      .pipe(first())
      .subscribe(() => {
        if (this.tokens.get().value === tokenAtTap) this.commit();
      });
  }

  private commit(): void {
    const amount = this.amountToCommit();
    // Another control may have taken the line out, or put it in, since the first tap.
    const line = this.findLine();
    this.line.set(line);
    if (amount > 0) {
      if (line) this.increaseQty();
      else this.addToCart();
    } else if (amount < 0 && line) {
      if (Number(line.quantity) + amount > 0) this.decreaseQty();
      else this.removeFromCart();
    } else {
      this.showCart();
    }
  }

  addToCart(): void {
    const change = this.cartService.addToCart(
      this.sold()!,
      this.amountToCommit(),
      {},
      this.isCart(),
      this.customer_notes(),
    );
    this.follow(change, (line) => {
      this.analyticsEvent('AddToCart');
      if (line) this.emitLine(line);
    });
  }

  increaseQty(): void {
    this.follow(this.cartService.increaseProductQty(this.line()!, this.amountToCommit(), this.isCart()));
  }

  decreaseQty(): void {
    const line = this.line();
    if (!line) return;
    this.follow(this.cartService.reduceProductQty(line, -this.amountToCommit(), this.isCart()), (left) => {
      if (!left) this.reportRemoval();
    });
  }

  removeFromCart(isCart = false): void {
    const line = this.line();
    if (!line) return;
    const change = this.cartService.removeFromCart(line, this.isCart() || isCart);
    this.follow(change, () => this.reportRemoval(), 0);
  }

  private reportRemoval(): void {
    this.analyticsEvent('RemoveFromCart', 'trackCustom');
    this.emitLine(null);
  }

  /** Waits for the server's answer. After a failure the control shows the cart's line again. */
  private follow(
    change: Observable<CartItemModel | undefined>,
    done: (line: CartItemModel | undefined) => void = () => undefined,
    wanted = this.amountInCart(),
  ): void {
    this.pause.unsubscribe();
    this.committingAmount.set(true);
    change.subscribe({
      next: (line) => {
        this.showLine(line);
        this.amountToCommit.set(0);
        this.committingAmount.set(false);
        done(line);
      },
      error: (failure: unknown) => {
        this.showCart();
        this.committingAmount.set(false);
        if (!(failure instanceof ErrorResponse)) return;
        if (failure.status >= 400 && failure.status < 500) this.tellRefusal(failure);
        else this.tellUnlessMade(wanted, failure);
      },
    });
  }

  /** After a lost answer, the cart's lines are being read again: the failure shows only if they lack the change. */
  private tellUnlessMade(wanted: number, failure: ErrorResponse): void {
    race(this.cartService.cartItemsChanges.pipe(skip(1)), timer(LINES_TIMEOUT_MS))
      .pipe(first())
      .subscribe(() => {
        const isBusy = this.committingAmount() || this.amountToCommit() !== 0;
        if (!isBusy && this.amountInCart() !== wanted) this.tellRefusal(failure);
      });
  }

  /** Drops the unsent taps and shows the amount in the cart. */
  private showCart(): void {
    this.amountToCommit.set(0);
    this.followLine(this.lines);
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

  async showMaxToaster(): Promise<void> {}

  getCantShopRedirect(): string {
    return this.cartService.cantShopRedirect();
  }
}
