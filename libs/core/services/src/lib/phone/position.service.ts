import { Injectable } from '@angular/core';

export interface Position {
  latitude: number;
  longitude: number;
}

/** The position of the phone. In a browser, the plug-in uses the browser's own. */
@Injectable({ providedIn: 'root' })
export class PositionService {
  /** Fails when the user forbids it or no position is found. */
  async current(): Promise<Position> {
    const { Geolocation } = await import('@capacitor/geolocation');
    const { latitude, longitude } = (await Geolocation.getCurrentPosition()).coords;
    return { latitude, longitude };
  }
}
