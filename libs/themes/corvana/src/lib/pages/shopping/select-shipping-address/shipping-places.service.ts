import { inject, Injectable } from '@angular/core';
import { AddressModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  CheckoutService,
  OrderModel,
  ShippingMethodModel,
  ShoppingCartService,
  WarehouseModel,
  WarehouseService,
  type CartModel,
} from '@qov/plugins/store';
import { catchError, firstValueFrom, forkJoin, map, of, timeout, type Observable } from 'rxjs';

/** A short limit, since the last order only tells which address is likely. */
const LAST_ORDER_TIMEOUT_MS = 3000;

/** The active stores, and where they deliver. */
export class Reach {
  /** The store that the cart buys from. */
  readonly store?: WarehouseModel | null;
  /** The cart's shipping address. */
  readonly address?: AddressModel | null;
  private readonly deliveries: ShippingMethodModel[];

  constructor(
    cart: CartModel,
    readonly stores: WarehouseModel[],
    methods: ShippingMethodModel[],
    private readonly checkout: CheckoutService,
  ) {
    this.store = cart.warehouse;
    this.address = cart.shipping_address;
    this.deliveries = methods.filter(({ method_type }) => method_type === 'delivery');
  }

  holds({ postal_code }: AddressModel): boolean {
    return this.checkout.checkPostalCodeAvailability(postal_code, this.deliveries);
  }

  /** Whether the cart's store delivers to the address. Always true while the cart has no store. */
  isServed({ postal_code }: AddressModel): boolean {
    const own = this.deliveries.filter(({ warehouse }) => warehouse?.some(({ id }) => id === this.store?.id));
    return !this.store || this.checkout.checkPostalCodeAvailability(postal_code, own);
  }
}

export interface OwnPlaces {
  addresses: AddressModel[];
  /** The addresses that the customer is likely to choose, the likeliest first. */
  likely: (AddressModel | null | undefined)[];
}

/** Finds the places to which a customer's order can go. */
@Injectable({ providedIn: 'root' })
export class ShippingPlaces {
  private readonly records = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);
  private readonly checkout = inject(CheckoutService);
  private readonly warehouses = inject(WarehouseService);

  findReach(user: UserModel): Observable<Reach> {
    const open = { filter: { is_active: true }, include: 'address' };
    return forkJoin([
      this.cart.wholeCart(),
      this.records.findAll(WarehouseModel, open),
      this.records.findAll(ShippingMethodModel, { include: 'store_postal_codes,warehouse' }),
    ]).pipe(
      map(([cart, stores, methods]) => {
        if (!cart.user) this.cart.setCartUser(user);
        return new Reach(cart, stores.getModels(), methods.getModels(), this.checkout);
      }),
    );
  }

  findAddresses(user: UserModel): Observable<OwnPlaces> {
    const query = { filter: { user: user.id }, sort: '-updated' };
    const likely = user.default_shipping_address;
    return forkJoin([this.records.findAll(AddressModel, query), this.findLastAddress(user)]).pipe(
      map(([found, last]) => ({ addresses: found.getModels(), likely: [last, likely] })),
    );
  }

  private findLastAddress(user: UserModel): Observable<AddressModel | null | undefined> {
    const last = {
      fields: 'id,shipping_address',
      include: 'shipping_address',
      filter: { user: user.id },
      sort: '-id',
      page: { size: 1 },
    };
    return this.records.findAll(OrderModel, last).pipe(
      map((found) => found.getModels()[0]?.shipping_address),
      timeout(LAST_ORDER_TIMEOUT_MS),
      // The customer can choose without it.
      catchError(() => of(undefined)),
    );
  }

  /**
   * The shop's only active store, or the cart's store if it delivers to the address. Otherwise undefined: the
   * customer has to choose one.
   */
  async storeFor(address: AddressModel, { store, stores }: Reach): Promise<WarehouseModel | undefined> {
    if (stores.length === 1) return stores[0];
    const found = await firstValueFrom(this.warehouses.loadWarehouse(address.postal_code, 'zip'));
    return found.find(({ type, warehouse }) => type.includes('delivery') && warehouse.id === store?.id)
      ?.warehouse;
  }
}
