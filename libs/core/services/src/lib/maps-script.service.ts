import { DOCUMENT, inject, Injectable } from '@angular/core';
import { GoogleMapsLazyConfig } from './google-maps-lazy-config';

/** Fetches the script that draws maps, once and only when there is a map to draw. */
@Injectable({ providedIn: 'root' })
export class MapsScript {
  private readonly document = inject(DOCUMENT);
  private readonly settings = inject(GoogleMapsLazyConfig);
  private loaded?: Promise<boolean>;

  /** Resolves to false when no map can be drawn: the shop has no key, or the script failed to load. */
  load(): Promise<boolean> {
    const { apiKey: key, language } = this.settings;
    if (!key) return Promise.resolve(false);
    return (this.loaded ??= this.fetch(
      `https://maps.googleapis.com/maps/api/js?${new URLSearchParams({ key, language })}`,
    ));
  }

  private fetch(address: string): Promise<boolean> {
    return new Promise((resolve) => {
      const script = this.document.createElement('script');
      script.src = address;
      script.onload = () => resolve(true);
      script.onerror = () => {
        script.remove();
        this.loaded = undefined;
        resolve(false);
      };
      this.document.head.append(script);
    });
  }
}
