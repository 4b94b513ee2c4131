import { inject, Injectable } from '@angular/core';
import { pathSegment } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore } from '@qov/core/services';
import { combineLatest, first, forkJoin, map, of, switchMap, type Observable } from 'rxjs';
import { WarehouseModel } from '../models/Warehouse.model';
import { ShoppingCartService } from './shopping-cart.service';

/** A store that serves a place, and how. */
export interface AvailableWarehouse {
  warehouse: WarehouseModel;
  /** Kilometres from the place asked for; absent when no place was given. */
  distance?: number | null;
  type: string[];
}

interface AvailabilityAnswer {
  data: { warehouse: { id: string }; distance?: number | null; type: string[] }[];
}

/** Finds the stores that serve a postal code or a position. */
@Injectable({ providedIn: 'root' })
export class WarehouseService {
  private readonly store = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);
  private readonly users = inject(AuthUserService);

  /** The stores for a postal code, for a position written "latitude;longitude", or all; nearest first. */
  loadWarehouse(location?: string | null, type?: 'zip' | 'geo' | null): Observable<AvailableWarehouse[]> {
    const place = type && `${pathSegment(location ?? '')}/available_${type}`;
    return this.store.httget<AvailabilityAnswer>(`/api/store/warehouse/${place ?? 'all'}/`).pipe(
      switchMap(({ data }) => (data.length ? forkJoin(data.map((entry) => this.withStore(entry))) : of([]))),
      map((found) => found.sort(byDistance)),
    );
  }

  private withStore(entry: AvailabilityAnswer['data'][number]): Observable<AvailableWarehouse> {
    return this.store
      .findRecord(WarehouseModel, entry.warehouse.id, { include: 'address' })
      .pipe(map((warehouse) => ({ warehouse, distance: entry.distance, type: entry.type })));
  }

  /** The postal code from which a search for stores starts: the cart's delivery address, else the customer's. */
  getOriginZip(): Observable<string | null> {
    return combineLatest([this.cart.cartChanges, this.users.userChanges]).pipe(
      first(),
      map(([cart, user]) => (cart.delivery_address ?? user?.default_shipping_address)?.postal_code ?? null),
    );
  }
}

/** Stores without a distance keep their position in the list. */
const byDistance = (one: AvailableWarehouse, other: AvailableWarehouse) =>
  one.distance && other.distance ? one.distance - other.distance : 0;
