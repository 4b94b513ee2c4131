import { ifNotFound, phoneStorage, rememberWarehouse, warehouseChosenElsewhere } from '@qov/core/data';
import { unlessRefused, untilAnswered } from '@qov/core/services';
import { map, of, ReplaySubject, startWith, switchMap, take, tap, type Observable } from 'rxjs';
import type { CartModel } from '../../models/Cart.model';
import { WarehouseModel } from '../../models/Warehouse.model';
import type { CurrentCart } from './current-cart';
import { rememberedStore, type StoreChoice } from './store-choice';

/** Entry with the id of a store that the app has picked, until the customer has been asked for one. */
const GUESSED_STORE_KEY = 'guessed_store';

/** Finds a store for a cart that has none, or learns that the customer must be asked. */
export class StoreFinder {
  private stores?: WarehouseModel[];
  private readonly storeNeeded = new ReplaySubject<boolean>(1);
  private readonly storeGuessed = new ReplaySubject<boolean>(1);
  /** The store remembered at the app's start: the staff's screens may clear the entry before the cart is loaded. */
  private storeAtStart = rememberedStore();

  readonly needToAskForWarehouse = this.storeNeeded.asObservable();
  /** Whether the cart took the first of several stores, because neither it nor the phone knew one that is open. */
  readonly hasGuessedWarehouse = this.storeGuessed.asObservable();
  /** Input: a store sent here is put on the cart if that has none. */
  readonly _warehouseSubject = new ReplaySubject<WarehouseModel>(1);

  constructor(
    private readonly cart: CurrentCart,
    private readonly choice: StoreChoice,
  ) {}

  /** The store a cart starts with: its own, the current cart's, the phone's, or the first that the server lists. */
  checkForWarehouse(cart?: CartModel): Observable<WarehouseModel | undefined> {
    const known = cart?.warehouse ?? this.cart.record?.warehouse;
    if (known) return of(known);
    return warehouseChosenElsewhere.pipe(
      startWith((rememberedStore() ?? this.storeAtStart)?.id),
      switchMap((id) => this.findStore(id)),
      take(1),
    );
  }

  private findStore(id?: string): Observable<WarehouseModel | undefined> {
    if (!id) return this.findFirstStore();
    return this.cart.store.findRecord(WarehouseModel, id, { include: 'address' }).pipe(
      // A store that was closed for good must not keep the app from starting.
      ifNotFound(() => this.findFirstStore()),
    );
  }

  private findFirstStore(): Observable<WarehouseModel | undefined> {
    return this.cart.store.findAll(WarehouseModel, { page: { size: 1 }, include: 'address' }).pipe(
      map((result) => result.getModels()[0]),
      tap((store) => store && phoneStorage.set(GUESSED_STORE_KEY, store.id)),
    );
  }

  /** Whether the app has picked the cart's store and the customer has not been asked yet. */
  isStoreGuessed(): boolean {
    return phoneStorage.get(GUESSED_STORE_KEY) === this.choice.getWarehouseId();
  }

  /** For callers that have shown the customer the stores: the current one no longer counts as guessed. */
  acceptStore(): void {
    phoneStorage.remove(GUESSED_STORE_KEY);
  }

  /** To be called once the cart is loaded. */
  start(): void {
    this.loadWarehouses();
    this.followStoreRequests();
    this.storeAtStart = undefined;
  }

  loadWarehouses(): void {
    const query = { filter: { is_active: true }, include: 'address' };
    this.cart.store
      .findAll(WarehouseModel, query)
      .pipe(untilAnswered(unlessRefused))
      .subscribe({
        next: (result) => {
          this.stores = result.getModels();
          if (this.stores.length === 1) this.preSelectWarehouseNShipping();
          else if (!this.choice.hasWarehouse()) this.storeNeeded.next(true);
          this.storeGuessed.next(this.isStoreGuessed() && this.stores.length > 1);
        },
        error: (failure: unknown) => {
          this.stores = [];
          this.cart.report('loadWarehouses', failure);
        },
      });
  }

  /** Forgets the chosen store: the phone's next customer is asked for theirs, as on a first visit. */
  startOver(): void {
    rememberWarehouse(null);
    this.storeAtStart = undefined;
    const [first, ...others] = this.stores ?? [];
    // While the stores are loading: `loadWarehouses` picks one or asks the customer when they arrive.
    if (!first) return;
    phoneStorage.set(GUESSED_STORE_KEY, first.id);
    // The address of a store that the customer has not chosen must not pass for theirs.
    if (others.length) this.choice.setWarehouse(first);
    else this.preSelectWarehouseNShipping();
    this.storeGuessed.next(others.length > 0);
  }

  /** Takes the first store of the chain, and its address where the customer has chosen none. */
  preSelectWarehouseNShipping(): void {
    const [first] = this.stores ?? [];
    if (!first) return;
    const chosen: Observable<unknown> = this.choice.isThisTheCartWarehouse(first)
      ? of(first)
      : this.choice.setWarehouse(first);
    chosen.subscribe({
      next: () => this.takeStoreAddress(first, ['shipping_address']),
      error: () => undefined,
    });
  }

  /** Puts stores from `_warehouseSubject` on a cart without one. Addresses that the customer has chosen stay. */
  private followStoreRequests(): void {
    this._warehouseSubject.subscribe((warehouse) => {
      if (this.choice.hasWarehouse()) return;
      this.choice.setWarehouse(warehouse).subscribe({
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
      if (this.cart.record?.[field]) continue;
      if (field === 'shipping_address') this.choice.setShippingAddress(address);
      else this.choice.setBillingAddress(address);
    }
  }
}
