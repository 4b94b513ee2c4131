import { booleanAttribute, Component, computed, effect, inject, input, signal } from '@angular/core';
import { GoogleMap, MapMarker } from '@angular/google-maps';
import { MapsScript } from '@qov/core/services';
import { boundsOf, isPlaced, middleOf, type Point } from './services/places';

/** A map with the customers and the driver. Nothing is shown without a key for Google Maps or a connection. */
@Component({
  selector: 'qov-delivery-map',
  imports: [GoogleMap, MapMarker],
  template: `
    @defer (when canDraw()) {
      <google-map
        height="100%"
        width="100%"
        [center]="center()"
        [options]="options()"
        (mapInitialized)="map.set($event)"
      >
        @if (device(); as place) {
          <map-marker [position]="place" [options]="driver()" />
        }
        @for (place of places(); track $index) {
          <map-marker [position]="place" [options]="customer()" />
        }
      </google-map>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    google-map {
      display: block;
      height: min(70vw, 50vh);
    }
  `,
})
export class DeliveryMapComponent {
  readonly customers = input.required<readonly Point[]>();
  readonly phone = input<Point>();
  /** For a map inside a page that scrolls: one finger scrolls the page, two move the map. */
  readonly isInPage = input(false, { transform: booleanAttribute });

  protected readonly canDraw = signal(false);
  protected readonly map = signal<google.maps.Map | undefined>(undefined);

  // Google Maps draws neither a marker without coordinates nor those after it.
  protected readonly places = computed(() => this.customers().filter(isPlaced));
  protected readonly device = computed(() => [this.phone()].find(isPlaced));
  protected readonly center = computed(() => middleOf(this.places()));
  protected readonly options = computed<google.maps.MapOptions>(() => ({
    disableDefaultUI: true,
    minZoom: 2,
    maxZoom: 18,
    gestureHandling: this.isInPage() ? 'cooperative' : 'auto',
  }));
  // `google` exists only after the script has loaded, hence the lazy `computed`.
  protected readonly customer = computed(() => ({ animation: google.maps.Animation.DROP }));
  /** The blue dot that maps commonly use for the user's own position. */
  protected readonly driver = computed<google.maps.MarkerOptions>(() => ({
    ...this.customer(),
    icon: {
      path: google.maps.SymbolPath.CIRCLE,
      scale: 8,
      fillColor: '#2b7de9',
      fillOpacity: 1,
      strokeColor: '#ffffff',
      strokeWeight: 3,
    },
  }));

  constructor() {
    void inject(MapsScript)
      .load()
      .then((loaded) => this.canDraw.set(loaded));
    effect(() => {
      const device = this.device();
      const bounds = boundsOf(device ? [...this.places(), device] : this.places());
      if (bounds) this.map()?.fitBounds(bounds);
    });
  }
}
