import { inject } from '@angular/core';
import { Router } from '@angular/router';
import {
  chosenWarehouseId,
  rememberWarehouse,
  warehouseChosenElsewhere,
  whyFailed,
  type AddressModel,
  type Query,
} from '@qov/core/data';
import { untilAnswered } from '@qov/core/services';
import { catchError, EMPTY, first, map, of, ReplaySubject, switchMap, tap, type Observable } from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import { WarehouseModel } from '../../models/Warehouse.model';
import { noCart } from './cart-failures';
import type { CartReader } from './cart-reader';
import type { CurrentCart } from './current-cart';

export type StoreId = Pick<WarehouseModel, 'id'>;

export function rememberedStore(): StoreId | undefined {
  const id = chosenWarehouseId();
  return id ? { id } : undefined;
}

/** The cart's store, and its shipping and billing address. */
export class StoreChoice {
  private readonly router = inject(Router);
  private readonly storeChanges = new ReplaySubject<boolean>(1);

  readonly cartWarehouseChanged = this.storeChanges.asObservable();

  constructor(
    private readonly cart: CurrentCart,
    private readonly reader: CartReader,
  ) {
    cart.changes.subscribe(({ warehouse }) => this.setServiceWarehouseId(warehouse));
    reader.moved.subscribe(() => this.storeChanges.next(true));
    warehouseChosenElsewhere
      .pipe(
        // Wait for the cart: while the app starts, it may still arrive with the store from before the choice.
        switchMap((id) =>
          cart.changes.pipe(
            first(),
            switchMap(() => this.follow(id)),
          ),
        ),
      )
      .subscribe();
  }

  /** Follows the choice of another tab. The server's cart has that store already; a cart only in this tab gets it. */
  private follow(id: string): Observable<unknown> {
    const cart = this.cart.record;
    if (!cart || cart.warehouse?.id === id) return EMPTY;
    if (cart.id) {
      this.reader.reload();
      return EMPTY;
    }
    return this.cart.store.findRecord(WarehouseModel, id, { include: 'address' }).pipe(
      untilAnswered(),
      switchMap((warehouse) => this.setWarehouse(warehouse)),
      catchError(() => EMPTY),
    );
  }

  /** Puts the store on a cart that becomes current, and announces whether the store has changed. */
  settle(cart: CartModel, warehouse: WarehouseModel | undefined, before?: StoreId): void {
    if (warehouse) cart.warehouse = warehouse;
    this.cart.publish();
    this.storeChanges.next(Boolean(warehouse) && warehouse?.id !== before?.id);
  }

  setWarehouse(warehouse: WarehouseModel): Observable<CartModel> {
    if (!this.cart.record) return noCart();
    return this.cart.change('setWarehouse', (turn) => {
      const cart = this.cart.record!;
      const known = cart.warehouse ?? rememberedStore();
      const query = { fields: 'id,warehouse,warehouse.id', include: 'warehouse' };
      const saved = cart.id ? turn.saveWith({ warehouse }, query) : of(Object.assign(cart, { warehouse }));
      return saved.pipe(
        tap({
          next: () => {
            cart.warehouse = warehouse;
            this.cart.publish();
            this.warehouseChanges(warehouse, known);
          },
          error: (failure: unknown) => this.reloadIfLost(failure),
        }),
      );
    });
  }

  /** After a lost answer, the server may have changed the store all the same, and every price with it. */
  private reloadIfLost(failure: unknown): void {
    if (whyFailed(failure).leavesDoubt) this.reader.reload();
  }

  /** Announces a change of store and reads the cart again: prices, stock and totals depend on the store. */
  warehouseChanges(newWarehouse: WarehouseModel, oldWarehouse?: StoreId | null): void {
    this.setServiceWarehouseId(newWarehouse);
    this.storeChanges.next(newWarehouse.id !== oldWarehouse?.id);
    this.reader.reload();
  }

  setServiceWarehouseId(warehouse?: StoreId | null): void {
    // The staff's screens show the orders of every store, but a remembered store is sent with every request.
    if (!warehouse?.id || addressOf(this.router).startsWith('/staff')) return;
    // Another tab may have changed the entry since: writing the same store again would undo that.
    if (warehouse.id !== chosenWarehouseId()) rememberWarehouse(warehouse.id);
  }

  setLocalStorageWarehouseIfHasAnyOnCart(): void {
    this.setServiceWarehouseId(this.cart.record?.warehouse);
  }

  /** Store and address in one request, so that they cannot come apart. */
  setShippingAddressAndWarehouse(address: AddressModel, warehouse: WarehouseModel): Observable<CartModel> {
    let known: StoreId | null | undefined;
    const query = {
      fields: 'id,warehouse,warehouse.id,shipping_address',
      include: 'warehouse,shipping_address',
    };
    return this.chooseEarly(
      'setShippingAddressAndWarehouse',
      () => {
        known = this.cart.record!.warehouse ?? rememberedStore();
        return { warehouse, shipping_address: address };
      },
      query,
      (cart) => {
        cart.warehouse = warehouse;
        this.cart.publish();
        this.warehouseChanges(warehouse, known);
      },
    );
  }

  setShippingAddress(address: AddressModel): Observable<CartModel> {
    const query = { include: 'shipping_address' };
    return this.chooseEarly('setShippingAddress', () => ({ shipping_address: address }), query);
  }

  setBillingAddress(address: AddressModel): Observable<CartModel> {
    return this.chooseEarly('setBillingAddress', () => ({ billing_address: address }), {
      include: 'billing_address',
    });
  }

  /** Saves a choice. A cart that is not on the server yet keeps it until its first save. */
  private chooseEarly(
    operation: string,
    choice: () => Partial<CartModel>,
    query: Query,
    chosen: (cart: CartModel) => void = () => this.cart.publish(),
  ): Observable<CartModel> {
    return this.cart.change(operation, (turn) => {
      const cart = this.cart.record;
      if (!cart) return noCart();
      const fields = choice();
      const saved = cart.id ? turn.saveFields(fields, query) : of(Object.assign(cart, fields));
      return saved.pipe(
        map(() => cart),
        tap({ next: chosen, error: (failure: unknown) => fields.warehouse && this.reloadIfLost(failure) }),
      );
    });
  }

  getWarehouse(): WarehouseModel | null | undefined {
    return this.cart.record?.warehouse;
  }

  getWarehouseId(): string | undefined {
    return this.getCartWarehouseId() ?? rememberedStore()?.id;
  }

  getCartWarehouseId(): string | undefined {
    return this.cart.record?.warehouse?.id;
  }

  isThisTheCartWarehouse(warehouse: StoreId): boolean {
    return this.getCartWarehouseId() === warehouse.id;
  }

  hasWarehouse(): boolean {
    return Boolean(this.cart.record?.warehouse);
  }

  // This app doesn't use the members below.

  getShippingAddress(): AddressModel | null | undefined {
    return this.cart.record?.shipping_address;
  }

  hasShippingAddress(): boolean {
    return Boolean(this.cart.record?.shipping_address);
  }
}

/** The URL of the page that is shown or about to be. */
export function addressOf(router: Router): string {
  const navigation = router.currentNavigation();
  return (navigation?.finalUrl ?? navigation?.extractedUrl)?.toString() ?? router.url;
}
