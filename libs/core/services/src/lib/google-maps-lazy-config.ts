import { inject, Injectable } from '@angular/core';
import { QOVConfig } from './qov-config.service';

/** The parameters of the maps script. Created with the first map, when the server's settings have loaded. */
@Injectable({ providedIn: 'root' })
export class GoogleMapsLazyConfig {
  readonly apiKey?: string = inject(QOVConfig).core_config?.cms_core?.google_maps_api_key;
  readonly language = 'pt';
}
