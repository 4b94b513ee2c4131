import { inject, Injectable } from '@angular/core';
import { AddressModel, pathSegment } from '@qov/core/data';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { BrevaneDataStore, PositionService } from '@qov/core/services';
import { catchError, map, of, type Observable } from 'rxjs';
import type { Point } from './places';

/** The coordinates of delivery addresses and of the driver's phone. */
@Injectable({ providedIn: 'root' })
export class DeliveryPlaces {
  private readonly store = inject(BrevaneDataStore);
  private readonly position = inject(PositionService);
  private readonly home = inject(ENVIRONMENT).home;

  /** Emits the coordinates of an address once; zeros for an address that cannot be found. */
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

  /** The phone's position, or the shop's when the phone gives none. */
  async getDeviceLocation(): Promise<Point> {
    try {
      const { latitude, longitude } = await this.position.current();
      return { lat: latitude, lng: longitude };
    } catch (failure) {
      console.error(failure);
      return this.home;
    }
  }
}

const pointOf = ({ latitude, longitude }: AddressModel): Point => ({
  lat: Number(latitude),
  lng: Number(longitude),
});
