import { Injectable } from '@angular/core';

export interface Position {
  latitude: number;
  longitude: number;
}

/** Where the phone is. The plug-in asks the browser where there is no phone. */
@Injectable({ providedIn: 'root' })
export class PositionService {
  /** Fails when the user forbids it or no position is found. */
  async current(): Promise<Position> {
    const { Geolocation } = await import('@capacitor/geolocation');
    const { latitude, longitude } = (await Geolocation.getCurrentPosition()).coords;
    return { latitude, longitude };
  }
}
