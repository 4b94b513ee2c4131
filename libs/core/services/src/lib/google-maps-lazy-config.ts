import { inject, Injectable } from '@angular/core';
import { QOVConfig } from './qov-config.service';

/** How the maps script is asked for. Made with the first map, when the server's settings are in. */
@Injectable({ providedIn: 'root' })
export class GoogleMapsLazyConfig {
  readonly apiKey?: string = inject(QOVConfig).core_config?.cms_core?.google_maps_api_key;
  readonly language = 'pt';
}
