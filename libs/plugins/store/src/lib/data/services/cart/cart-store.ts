import { inject } from '@angular/core';
import { Router } from '@angular/router';
import {
  chosenWarehouseId,
  ErrorResponse,
  rememberWarehouse,
  type AddressModel,
  type Query,
} from '@qov/core/data';
import { catchError, map, of, ReplaySubject, retry, switchMap, tap, throwError, type Observable } from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import { WarehouseModel } from '../../models/Warehouse.model';
import { CartLines } from './cart-lines';
import { wasNotAnswered } from './cart-record';

export type StoreId = Pick<WarehouseModel, 'id'>;

/** The store that the cart buys from, and the addresses that go with it. */
export abstract class CartStore extends CartLines {
  protected readonly router = inject(Router);
  protected _warehouses?: WarehouseModel[];

  private readonly storeChanges = new ReplaySubject<boolean>(1);
  private readonly storeNeeded = new ReplaySubject<boolean>(1);
  private readonly storeGuessed = new ReplaySubject<boolean>(1);
  private tookFirstStore = false;
  /** The staff's screens make the phone forget the store while the cart may still be on its way. */
  protected storeAtStart?: StoreId;

  readonly cartWarehouseChanged = this.storeChanges.asObservable();
  readonly needToAskForWarehouse = this.storeNeeded.asObservable();
  /** Whether the cart took the first of several stores because neither it nor the phone knew one. */
  readonly hasGuessedWarehouse = this.storeGuessed.asObservable();
  /** Takes a store for a cart that has none. */
  readonly _warehouseSubject = new ReplaySubject<WarehouseModel>(1);

  constructor() {
    super();
    this.cartChanges.subscribe((cart) => this.setServiceWarehouseId(cart.warehouse));
  }

  /** The store a cart starts with: its own, the phone's, or the first that the server lists. */
  checkForWarehouse(cart?: CartModel): Observable<WarehouseModel | undefined> {
    const known = cart?.warehouse ?? this._cart?.warehouse;
    if (known) return of(known);
    const id = (this.rememberedStore() ?? this.storeAtStart)?.id;
    this.tookFirstStore = !id;
    if (!id) return this.findFirstStore();
    return this.store.findRecord(WarehouseModel, id, { include: 'address' }).pipe(
      // A store that was closed for good must not keep the app from starting.
      catchError((failure: unknown) =>
        failure instanceof ErrorResponse && failure.status === 404
          ? this.findFirstStore()
          : throwError(() => failure),
      ),
    );
  }

  private findFirstStore(): Observable<WarehouseModel | undefined> {
    return this.store
      .findAll(WarehouseModel, { page: { size: 1 }, include: 'address' })
      .pipe(map((result) => result.getModels()[0]));
  }

  override setCart(cart: CartModel, emitEvents = true): void {
    const before = this._cart;
    super.setCart(cart, emitEvents);
    // Another phone may have taken the same cart to another store.
    const isSameCart = Boolean(cart.id) && cart.id === before?.id;
    if (emitEvents && isSameCart && cart.warehouse?.id !== before?.warehouse?.id)
      this.storeChanges.next(true);
  }

  /** Puts the settled store on a cart that starts, and tells of it. */
  protected settleStore(cart: CartModel, warehouse: WarehouseModel | undefined, before?: StoreId): void {
    if (warehouse) cart.warehouse = warehouse;
    this.publishCart();
    this.storeChanges.next(Boolean(warehouse) && warehouse?.id !== before?.id);
  }

  loadWarehouses(): void {
    const query = { filter: { is_active: true }, include: 'address' };
    this.store
      .findAll(WarehouseModel, query)
      .pipe(retry(3))
      .subscribe({
        next: (result) => {
          this._warehouses = result.getModels();
          if (this._warehouses.length === 1) this.preSelectWarehouseNShipping();
          else if (!this._cart?.warehouse) this.storeNeeded.next(true);
          this.storeGuessed.next(this.tookFirstStore && this._warehouses.length > 1);
        },
        error: (failure: unknown) => {
          this._warehouses = [];
          this.report('loadWarehouses', failure);
        },
      });
  }

  /** Takes the first store of the chain, and its address where the customer has chosen none. */
  preSelectWarehouseNShipping(): void {
    const [first] = this._warehouses ?? [];
    if (!first) return;
    const chosen: Observable<unknown> =
      this._cart?.warehouse?.id === first.id ? of(first) : this.setWarehouse(first);
    chosen.subscribe({
      next: () => this.takeStoreAddress(first, ['shipping_address']),
      error: () => undefined,
    });
  }

  /** Puts stores that guards push on a cart without one. What the customer has chosen stays. */
  protected followStoreRequests(): void {
    this._warehouseSubject.subscribe((warehouse) => {
      if (this._cart?.warehouse) return;
      this.setWarehouse(warehouse).subscribe({
        next: () => this.takeStoreAddress(warehouse, ['shipping_address', 'billing_address']),
        error: () => undefined,
      });
    });
  }

  private takeStoreAddress(
    { address }: WarehouseModel,
    fields: ('shipping_address' | 'billing_address')[],
  ): void {
    if (!address) return;
    for (const field of fields) {
      if (this._cart?.[field]) continue;
      if (field === 'shipping_address') this.setShippingAddress(address);
      else this.setBillingAddress(address);
    }
  }

  setWarehouse(warehouse: WarehouseModel): Observable<CartModel> {
    if (!this._cart) return throwError(() => new Error('No cart'));
    return this.queue.change(() => {
      const cart = this._cart!;
      const before = cart.warehouse;
      const known = before ?? this.rememberedStore();
      cart.warehouse = warehouse;
      const saved = cart.id
        ? this.saveNow({ fields: 'id,warehouse,warehouse.id', include: 'warehouse' })
        : of(cart);
      return saved.pipe(
        tap({
          next: () => {
            cart.warehouse = warehouse;
            this.publishCart();
            this.warehouseChanges(warehouse, known);
          },
          error: (failure: unknown) => {
            cart.warehouse = before;
            this.reloadIfLost(failure);
          },
        }),
        this.reporting('setWarehouse'),
      );
    });
  }

  /** The server may have changed the store all the same, and every price with it. */
  private reloadIfLost(failure: unknown): void {
    if (wasNotAnswered(failure)) this.reload();
  }

  /** What follows a change of store: prices, stock and totals depend on it. */
  warehouseChanges(newWarehouse: WarehouseModel, oldWarehouse?: StoreId | null): void {
    this.setServiceWarehouseId(newWarehouse);
    this.storeChanges.next(newWarehouse.id !== oldWarehouse?.id);
    this.reload();
  }

  setServiceWarehouseId(warehouse?: StoreId | null): void {
    // The staff see every store's orders, so nothing there may narrow them to the one of the cart.
    if (warehouse?.id && !this.address.startsWith('/staff')) rememberWarehouse(warehouse.id);
  }

  /** Of the page that is shown or about to be. */
  protected get address(): string {
    const navigation = this.router.currentNavigation();
    return (navigation?.finalUrl ?? navigation?.extractedUrl)?.toString() ?? this.router.url;
  }

  protected rememberedStore(): StoreId | undefined {
    const id = chosenWarehouseId();
    return id ? { id } : undefined;
  }

  setLocalStorageWarehouseIfHasAnyOnCart(): void {
    this.setServiceWarehouseId(this._cart?.warehouse);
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
        known = this._cart!.warehouse ?? this.rememberedStore();
        return { warehouse, shipping_address: address };
      },
      query,
      (cart) => {
        cart.warehouse = warehouse;
        this.publishCart();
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

  /** A choice that a cart can take before the server knows it; the first save then carries it along. */
  private chooseEarly(
    operation: string,
    choice: () => Partial<CartModel>,
    query: Query,
    chosen: (cart: CartModel) => void = () => this.publishCart(),
  ): Observable<CartModel> {
    return this.queue.change(() => {
      const cart = this._cart;
      if (!cart) return throwError(() => new Error('No cart'));
      const fields = choice();
      const saved = cart.id ? this.saveFields(fields, query) : of(Object.assign(cart, fields));
      return saved.pipe(
        map(() => cart),
        tap({ next: chosen, error: (failure: unknown) => fields.warehouse && this.reloadIfLost(failure) }),
        this.reporting(operation),
      );
    });
  }

  /** A choice on a cart that the server knows. */
  protected choose(
    operation: string,
    choice: () => Partial<CartModel>,
    { query, also, chosen }: { query?: Query; also?: (keyof CartModel & string)[]; chosen?: () => void } = {},
  ): Observable<CartModel> {
    return this.queue.change(() =>
      this.savedCart().pipe(
        switchMap((cart) => this.saveFields(choice(), query, also).pipe(map(() => cart))),
        tap(() => {
          chosen?.();
          this.publishCart();
        }),
        this.reporting(operation),
      ),
    );
  }

  getWarehouse(): WarehouseModel | null | undefined {
    return this._cart?.warehouse;
  }

  getWarehouseId(): string | undefined {
    return this._cart?.warehouse?.id ?? this.rememberedStore()?.id;
  }

  getCartWarehouseId(): string | undefined {
    return this._cart?.warehouse?.id;
  }

  isThisTheCartWarehouse(warehouse: StoreId): boolean {
    return this._cart?.warehouse?.id === warehouse.id;
  }

  hasWarehouse(): boolean {
    return Boolean(this._cart?.warehouse);
  }

  getShippingAddress(): AddressModel | null | undefined {
    return this._cart?.shipping_address;
  }

  hasShippingAddress(): boolean {
    return Boolean(this._cart?.shipping_address);
  }
}
