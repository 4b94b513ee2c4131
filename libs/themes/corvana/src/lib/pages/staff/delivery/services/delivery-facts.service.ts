import { inject, Injectable } from '@angular/core';
import { AddressModel, pathSegment } from '@qov/core/data';
import { ENVIRONMENT } from '@qov/core/interfaces';
import { BrevaneDataStore, PositionService } from '@qov/core/services';
import { catchError, map, of, type Observable } from 'rxjs';
import type { Point } from './places';

/** Where orders go, and where the driver is. */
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
}

const pointOf = ({ latitude, longitude }: AddressModel): Point => ({
  lat: Number(latitude),
  lng: Number(longitude),
});
