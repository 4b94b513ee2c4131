import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { untilAnswered } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { defer, filter, first, map, switchMap, tap, type Observable } from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import type { CartFinder } from './cart-finder';
import type { CartLines } from './cart-lines';
import type { CartOwner } from './cart-owner';
import type { CartReader } from './cart-reader';
import { liesInCheckout } from './checkout-steps';
import type { CurrentCart } from './current-cart';
import type { SlotBooking } from './slot-booking';
import { addressOf, rememberedStore, type StoreChoice } from './store-choice';
import type { StoreFinder } from './store-finder';

/** Has the right cart current when the app starts, and when somebody signs in. */
export class CartStart {
  private readonly router = inject(Router);

  initializing = true;
  /** Whose cart the current one was chosen to be. */
  private settledFor?: string;

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly lines: CartLines,
    private readonly store: StoreChoice,
    private readonly stores: StoreFinder,
    private readonly booking: SlotBooking,
    private readonly owner: CartOwner,
    private readonly finder: CartFinder,
  ) {}

  start(): void {
    this.owner.userChanges.subscribe((user) => this.followUser(user));
    const storeBefore = rememberedStore();
    let user: string | undefined;
    this.owner.userChanges
      .pipe(
        first(),
        switchMap(() => this.finder.initShoppingCart()),
        tap(() => (user = this.owner.signedInId)),
        switchMap((cart) => this.open(cart, storeBefore)),
      )
      .subscribe(() => {
        this.stores.start();
        this.settledFor = user;
        this.initializing = false;
        this.cart.publish();
        // The app may have been restarted in the middle of the checkout.
        if (liesInCheckout(addressOf(this.router))) this.booking.armDeadline();
        this.followUser(this.cart.user);
      });
  }

  /** Makes a cart current together with the store that it buys from. */
  private open(cart: CartModel, storeBefore = rememberedStore()): Observable<CartModel> {
    const hadStore = Boolean(cart.warehouse);
    return defer(() => this.stores.checkForWarehouse(cart)).pipe(
      untilAnswered(),
      map((warehouse) => {
        this.cart.setCart(cart, false);
        this.store.settle(cart, warehouse, storeBefore);
        if (!cart.id) return cart;
        // The server learns of a store it did not know, and answers with the cart's prices in it.
        if (hadStore || !warehouse) this.reader.loadCartResources();
        else this.store.setWarehouse(warehouse).subscribe({ error: () => this.reader.loadCartResources() });
        return cart;
      }),
    );
  }

  /** Takes the cart along when somebody signs in, or finds the one that he left elsewhere. */
  private followUser(user: UserModel | null): void {
    this.cart.user = user;
    const id = this.owner.signedInId;
    const isOnHisWay = id !== undefined && !user;
    if (this.initializing || id === this.settledFor || isOnHisWay) return;
    const holder = this.cart.record?.user;
    if (user && holder && holder.id !== id) this.leaveOthersCart();
    this.settledFor = id;
    if (!user) return;
    // Whether the cart holds anything is known only once its lines are here.
    this.cart.itemsChanges
      .pipe(
        first(),
        filter(() => this.owner.signedInId === id),
      )
      .subscribe(() => {
        if (this.lines.isEmptyCart()) this.takeCartOf(user);
        else this.owner.giveCartTo(user);
      });
  }

  private leaveOthersCart(): void {
    const { warehouse } = this.cart.record!;
    this.forgetCart();
    this.cart.setCart(this.cart.store.createRecord(CartModel, { warehouse, items: [] }));
  }

  private takeCartOf(user: UserModel): void {
    // Read in line with the changes: what is bought meanwhile must not go with the cart that it went into.
    this.cart.queue
      .read(() => this.finder.findCartOfUser())
      .pipe(
        untilAnswered(),
        filter(() => this.owner.signedInId === user.id),
        switchMap((found) => {
          if (!this.lines.isEmptyCart()) return this.owner.giveCartTo(user);
          return found ? this.open(found) : this.finder.createInStore();
        }),
      )
      .subscribe({ error: () => undefined });
  }

  /** A new cart with nothing of the former one, for the next user of this phone. */
  resetCart(): Observable<CartModel> {
    this.forgetCart();
    const created = this.cart.createCart();
    this.stores.preSelectWarehouseNShipping();
    return created;
  }

  private forgetCart(): void {
    this.cart.forget();
    this.settledFor = undefined;
  }
}
