import { inject, Injectable } from '@angular/core';
import { AddressModel, pathSegment } from '@qov/core/data';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { BrevaneDataStore, PositionService } from '@qov/core/services';
import { BoxModel, type BoxKind, type OrderModel } from '@qov/plugins/store';
import { catchError, EMPTY, map, of, switchMap, type Observable } from 'rxjs';
import type { Point } from './places';

/** How many boxes of each kind an order has. */
export type BoxCounts = Record<BoxKind, number>;

/** Where orders go, where the driver is, and what he carries. */
@Injectable({ providedIn: 'root' })
export class DeliveryFacts {
  private readonly store = inject(BrevaneDataStore);
  private readonly position = inject(PositionService);
  private readonly home = inject(ENVIRONMENT).home;

  /** The point of an address, once. One that nobody can find has only zeros. */
  getCoordinates(address?: AddressModel | null): Observable<Point> {
    if (!address) return of({ lat: null, lng: null });
    if (Number(address.latitude) && Number(address.longitude)) return of(pointOf(address));
    const path = `api/address/${pathSegment(address.id)}/geocode/`;
    return this.store.findRecord(AddressModel, address.id, null, null, path).pipe(
      map(pointOf),
      catchError((failure: unknown) => {
        console.error(failure);
        return of({ lat: 0, lng: 0 });
      }),
    );
  }

  /** Where the phone is, or the shop when the phone does not tell. */
  async getDeviceLocation(): Promise<Point> {
    try {
      const { latitude, longitude } = await this.position.current();
      return { lat: latitude, lng: longitude };
    } catch (failure) {
      console.error(failure);
      return this.home;
    }
  }

  /** Silent for an order without boxes, and when they cannot be found out. */
  getBoxes({ id }: OrderModel): Observable<BoxCounts> {
    return this.store.findAll(BoxModel, { filter: { order__id: id } }).pipe(
      switchMap((answer) => answer.getModels().slice(0, 1)),
      map(({ total_regular = 0, total_fragile = 0, total_frozen = 0 }) => ({
        regular: total_regular,
        fragile: total_fragile,
        frozen: total_frozen,
      })),
      catchError(() => EMPTY),
    );
  }
}

const pointOf = ({ latitude, longitude }: AddressModel): Point => ({
  lat: Number(latitude),
  lng: Number(longitude),
});
