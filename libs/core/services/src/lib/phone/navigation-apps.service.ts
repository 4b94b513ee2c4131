import { inject, Injectable } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { SystemBrowser } from './system-browser.service';

/** Opens a destination in the phone's navigation app. */
@Injectable({ providedIn: 'root' })
export class NavigationApps {
  private readonly platform = inject(Platform);
  private readonly browser = inject(SystemBrowser);

  /** A browser has no such apps. */
  readonly isAvailable = this.platform.is('capacitor');

  /** The destination is an address, or a latitude and longitude with a comma between them. */
  navigateTo(destination: string): void {
    const place = encodeURIComponent(destination);
    this.browser.open(this.platform.is('ios') ? `maps://?daddr=${place}` : `geo:0,0?q=${place}`);
  }
}
