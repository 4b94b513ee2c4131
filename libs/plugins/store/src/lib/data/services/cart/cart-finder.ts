import { ErrorResponse, ifNotFound } from '@qov/core/data';
import { untilAnswered } from '@qov/core/services';
import { defer, map, of, switchMap, type Observable } from 'rxjs';
import { CartModel } from '../../models/Cart.model';
import { baseCartFields, baseCartIncludes } from './cart-fields';
import type { CartOwner } from './cart-owner';
import type { CartReader } from './cart-reader';
import { dropToken, storedToken } from './cart-token';
import type { CurrentCart } from './current-cart';
import { rememberedStore, type StoreChoice } from './store-choice';
import type { StoreFinder } from './store-finder';

const notFound = () => new ErrorResponse(404, [{ status: '404', code: '404' }]);

/** Finds the cart that the customer filled before, here or on another phone, and opens it. */
export class CartFinder {
  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
    private readonly owner: CartOwner,
    private readonly store: StoreChoice,
    private readonly stores: StoreFinder,
  ) {
    cart.replaceIfGone = () => this.replaceIfGone();
  }

  /** If the current cart is gone from the server, opens another one of the user or a new one, and returns true. */
  private replaceIfGone(): Observable<boolean> {
    const { token } = this.cart.record ?? {};
    if (!token) return of(false);
    return this.reader.findByToken(token, { fields: 'id' }).pipe(
      map(() => false),
      ifNotFound(() =>
        this.findCartOfUser().pipe(
          switchMap((cart) => {
            dropToken();
            return cart ? this.open(cart) : this.createInStore();
          }),
          map(() => true),
        ),
      ),
    );
  }

  /** Makes a cart current together with the store that it buys from. */
  open(cart: CartModel, storeBefore = rememberedStore()): Observable<CartModel> {
    const hadStore = Boolean(cart.warehouse);
    return defer(() => this.stores.checkForWarehouse(cart)).pipe(
      untilAnswered(),
      map((warehouse) => {
        this.cart.setCart(cart, false);
        this.store.settle(cart, warehouse, storeBefore);
        if (!cart.id) return cart;
        // Saving the store on the server's cart also reads the cart again, with the prices of that store.
        if (hadStore || !warehouse) this.reader.loadCartResources();
        else this.store.setWarehouse(warehouse).subscribe({ error: () => this.reader.loadCartResources() });
        return cart;
      }),
    );
  }

  /** The cart of the stored token, else the signed-in user's, else a new one. */
  initShoppingCart(): Observable<CartModel> {
    return defer(() => {
      const token = storedToken();
      return token ? this.getCartFromCookie(token) : this.findOrCreate();
    }).pipe(
      ifNotFound(() => {
        dropToken();
        // They were sent, before the restart, to this cart, which is gone or another customer's.
        this.cart.wanted.drop();
        return this.findOrCreate();
      }),
      this.cart.reporting('initShoppingCart'),
      // Any other failure does not mean that the cart is gone: repeat the request instead of making a new cart.
      untilAnswered(),
    );
  }

  /** Reads the cart by its stored token. Fails as not found if the cart belongs to another user. */
  getCartFromCookie(token: string): Observable<CartModel> {
    return this.reader.findByToken(token, { include: baseCartIncludes, fields: baseCartFields }).pipe(
      map((cart) => {
        if (cart.user && cart.user.id !== this.owner.signedInId) throw notFound();
        return cart;
      }),
    );
  }

  private findOrCreate(): Observable<CartModel> {
    return this.findCartOfUser().pipe(switchMap((cart) => (cart ? of(cart) : this.createInStore())));
  }

  findCartOfUser(): Observable<CartModel | undefined> {
    return this.findCartsOfUser(1).pipe(map(([cart]) => cart));
  }

  /** The signed-in user's open cart besides the current one. */
  findOtherCart(): Observable<CartModel | undefined> {
    return this.findCartsOfUser(2).pipe(map((carts) => carts.find(({ id }) => id !== this.cart.record?.id)));
  }

  /** Creates a cart that has its store from the start. */
  createInStore(): Observable<CartModel> {
    const former = this.cart.record;
    return this.stores.checkForWarehouse().pipe(
      switchMap((warehouse) => {
        if (former) former.warehouse = warehouse;
        return this.cart.createCart(former ?? { warehouse });
      }),
    );
  }

  private findCartsOfUser(size: number): Observable<CartModel[]> {
    const user = this.owner.signedInId;
    if (!user) return of([]);
    const query = {
      page: { size, number: 1 },
      include: baseCartIncludes,
      fields: baseCartFields,
      filter: { user },
    };
    return this.cart.store.findAll(CartModel, query).pipe(
      this.cart.reporting('getCartByUser'),
      // If the user has signed out since the request, the next user must not get these carts.
      map((result) => (user === this.owner.signedInId ? result.getModels() : [])),
    );
  }

  // This app doesn't use the members below.

  /** The signed-in user's open cart; fails as not found when there is none. */
  getCartByUser(): Observable<CartModel> {
    return this.findCartOfUser().pipe(
      map((cart) => {
        if (!cart) throw notFound();
        return cart;
      }),
    );
  }
}
