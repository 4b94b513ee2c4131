import { inject, Injectable } from '@angular/core';
import { NavigationEnd } from '@angular/router';
import { ErrorResponse } from '@qov/core/data';
import { QOVConfig, TokenStorage, untilAnswered } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { catchError, defer, filter, first, map, of, switchMap, tap, throwError, type Observable } from 'rxjs';
import { CartModel } from '../models/Cart.model';
import { CartCheckout } from './cart/cart-checkout';
import { baseCartFields, baseCartIncludes } from './cart/cart-fields';

const isNotFound = (failure: unknown) =>
  failure instanceof ErrorResponse &&
  failure.errors.some(({ status, code }) => status === '404' || code === '404');

const notFound = () => new ErrorResponse(404, [{ status: '404', code: '404' }]);

/**
 * Owns the customer's one current cart. The cart lives on the server; screens follow it through the
 * change streams and change it only through these operations, which start when they are called.
 */
@Injectable({ providedIn: 'root' })
export class ShoppingCartService extends CartCheckout {
  /** True until the start has found or made a cart. */
  initializing = true;
  private readonly tokens = inject(TokenStorage);

  constructor() {
    super();
    void inject(QOVConfig)
      .getCoreConfig('store_manager_config')
      .then((config) => (this.storeManageConfig = config));
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe((event) => this.followNavigation(event.urlAfterRedirects));
    this.users.userChanges.subscribe((user) => this.followUser(user));
    this.start();
  }

  private start(): void {
    const storeBefore = this.rememberedStore();
    this.storeAtStart = storeBefore;
    let user: string | undefined;
    this.users.userChanges
      .pipe(
        first(),
        switchMap(() => this.initShoppingCart()),
        tap(() => (user = this.signedInId)),
        switchMap((cart) => this.open(cart, storeBefore)),
      )
      .subscribe(() => {
        this.loadWarehouses();
        this.followStoreRequests();
        this.storeAtStart = undefined;
        this.settledFor = user;
        this.initializing = false;
        this.publishCart();
        // The app may have been restarted in the middle of the checkout.
        if (this.isInCheckout(this.address)) this.armDeadline();
        this.followUser(this._user);
      });
  }

  /** Makes a cart current together with the store that it buys from. */
  private open(cart: CartModel, storeBefore = this.rememberedStore()): Observable<CartModel> {
    const hadStore = Boolean(cart.warehouse);
    return defer(() => this.checkForWarehouse(cart)).pipe(
      untilAnswered(),
      map((warehouse) => {
        this.setCart(cart, false);
        this.settleStore(cart, warehouse, storeBefore);
        if (!cart.id) return cart;
        // The server learns of a store it did not know, and answers with the cart's prices in it.
        if (hadStore || !warehouse) this.loadCartResources(cart);
        else this.setWarehouse(warehouse).subscribe({ error: () => this.loadCartResources(cart) });
        return cart;
      }),
    );
  }

  /** The cart of the stored token, else the signed-in user's, else a new one. */
  initShoppingCart(): Observable<CartModel> {
    return defer(() => {
      const token = this.storedToken();
      return token ? this.getCartFromCookie(token) : this.findOrCreateCart();
    }).pipe(
      catchError((failure: unknown) => {
        if (!isNotFound(failure)) return throwError(() => failure);
        this.deleteCartCookie();
        return this.findOrCreateCart();
      }),
      this.reporting('initShoppingCart'),
      // Any other failure says nothing of the customer's cart, so it must not be replaced.
      untilAnswered(),
    );
  }

  /** The cart of a token, unless it belongs to somebody else. */
  getCartFromCookie(token: string): Observable<CartModel> {
    return this.findByToken(token, { include: baseCartIncludes, fields: baseCartFields }).pipe(
      map((cart) => {
        if (cart.user && cart.user.id !== this.signedInId) throw notFound();
        return cart;
      }),
    );
  }

  private findOrCreateCart(): Observable<CartModel> {
    return this.findCartOfUser().pipe(switchMap((cart) => (cart ? of(cart) : this.createInStore())));
  }

  private findCartOfUser(): Observable<CartModel | undefined> {
    return this.getCartByUser().pipe(
      catchError((failure: unknown) => (isNotFound(failure) ? of(undefined) : throwError(() => failure))),
    );
  }

  /** A new cart that knows its store from the start. */
  private createInStore(): Observable<CartModel> {
    const former = this._cart;
    return this.checkForWarehouse().pipe(
      switchMap((warehouse) => {
        if (former) former.warehouse = warehouse;
        return this.createCart(former ?? { warehouse });
      }),
    );
  }

  /** The signed-in user's open cart; fails as not found when there is none. */
  getCartByUser(): Observable<CartModel> {
    const user = this.signedInId;
    if (!user) return throwError(notFound);
    const query = {
      page: { size: 1, number: 1 },
      include: baseCartIncludes,
      fields: baseCartFields,
      filter: { user },
    };
    return this.store.findAll(CartModel, query).pipe(
      this.reporting('getCartByUser'),
      map((result) => {
        const [cart] = result.getModels();
        if (!cart) throw notFound();
        return cart;
      }),
    );
  }

  /** Whom the sign-in token names, also while the user's record could not be loaded. */
  private get signedInId(): string | undefined {
    const token = this.tokens.get();
    return this._user?.id ?? (token.isValid() ? String(token.payload?.user_id) : undefined);
  }

  /** Takes the cart along when somebody signs in, or finds the one that he left elsewhere. */
  private followUser(user: UserModel | null): void {
    this._user = user;
    const id = this.signedInId;
    const isOnHisWay = id !== undefined && !user;
    if (this.initializing || id === this.settledFor || isOnHisWay) return;
    if (user && this._cart?.user && this._cart.user.id !== id) this.leaveOthersCart();
    this.settledFor = id;
    if (!user) return;
    // Whether the cart holds anything is known only once its lines are here.
    this.cartItemsChanges
      .pipe(
        first(),
        filter(() => this.signedInId === id),
      )
      .subscribe(() => {
        if (this.isEmptyCart()) this.takeCartOf(user);
        else this.giveCartTo(user);
      });
  }

  private leaveOthersCart(): void {
    const { warehouse } = this._cart!;
    this.forgetCart();
    this.setCart(this.store.createRecord(CartModel, { warehouse, items: [] }));
  }

  private takeCartOf(user: UserModel): void {
    // Read in line with the changes: what is bought meanwhile must not go with the cart that it went into.
    this.queue
      .read(() => this.findCartOfUser())
      .pipe(
        untilAnswered(),
        filter(() => this.signedInId === user.id),
        switchMap((found) => {
          if (!this.isEmptyCart()) return this.giveCartTo(user);
          return found ? this.open(found) : this.createInStore();
        }),
      )
      .subscribe({ error: () => undefined });
  }
}
