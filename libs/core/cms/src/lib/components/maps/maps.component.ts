/*
 * Draws a Google map from text inputs. The JSON in `pins` becomes a list of numeric places, and
 * both the markers and the center are computed from that list. Drawing waits until the Maps script
 * has loaded and a center exists, so a list without usable coordinates shows no map. The markers
 * share one info window, which shows the title of the pin clicked last.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { GoogleMap, MapInfoWindow, MapMarker } from '@angular/google-maps';
import { MapsScript } from '@qov/core/services';
import { readList } from '../read-list';

interface Pin {
  lat: number;
  lng: number;
  title?: string;
}

const ZOOM = 7.5;

/** A map with pins. It takes the height that the page gives its tag. */
@Component({
  selector: 'cms-maps',
  imports: [GoogleMap, MapInfoWindow, MapMarker],
  template: `
    @defer (when canDraw() && center()) {
      <google-map height="100%" width="100%" [center]="center()!" [zoom]="level()" [options]="options()">
        @for (pin of places(); track $index) {
          <map-marker
            #marker="mapMarker"
            [position]="pin"
            [clickable]="!!pin.title"
            (mapClick)="title.set(pin.title); info.open(marker)"
          />
        }
        <map-info-window #info="mapInfoWindow">
          <b>{{ title() }}</b>
        </map-info-window>
      </google-map>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    google-map {
      display: block;
      height: 100%;
      min-height: 200px;
    }
  `,
})
export class CoreCmsMapsComponent {
  readonly pins = input('');
  readonly zoom = input('');
  readonly color = input('');

  protected readonly title = signal<string | undefined>('');
  protected readonly canDraw = signal(false);
  /**
   * Coordinates may come as text: "-23.5" becomes -23.5, while a missing one becomes NaN and drops
   * its pin.
   */
  protected readonly places = computed(() =>
    readList<Pin>(this.pins())
      .map(({ lat, lng, title }) => ({ lat: Number(lat), lng: Number(lng), title }))
      // The map fails at a marker without coordinates, and would lack all markers after it.
      .filter(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng)),
  );
  /**
   * Empty text, text that is no number and "0" all fall back to `ZOOM`, as each gives a falsy
   * number.
   */
  protected readonly level = computed(() => Number(this.zoom()) || ZOOM);
  protected readonly center = computed(() => centerOf(this.places()));
  protected readonly options = computed<google.maps.MapOptions>(() => ({
    disableDefaultUI: true,
    styles: this.color() ? stylesIn(this.color()) : null,
  }));

  constructor() {
    void inject(MapsScript)
      .load()
      .then((loaded) => this.canDraw.set(loaded));
  }
}

/**
 * The middle of all pins, or undefined if none has coordinates. Zero counts as none: staff leave it in empty
 * fields.
 */
export function centerOf(pins: Pin[]): google.maps.LatLngLiteral | undefined {
  const placed = pins.filter(({ lat, lng }) => lat && lng);
  // Without pins, `Math.min()` gives Infinity and `Math.max()` -Infinity, and their middle would
  // be NaN.
  if (!placed.length) return undefined;
  // Halfway between the extremes, not the average, so a cluster doesn't pull the map: latitudes
  // 10, 12 and 20 give 15, not 14.
  const middle = (values: number[]) => (Math.min(...values) + Math.max(...values)) / 2;
  return { lat: middle(placed.map(({ lat }) => lat)), lng: middle(placed.map(({ lng }) => lng)) };
}

const stylesIn = (hue: string): google.maps.MapTypeStyle[] => [
  { featureType: 'all', elementType: 'all', stylers: [{ hue }] },
  { featureType: 'water', elementType: 'all', stylers: [{ hue }, { saturation: 0 }, { lightness: 50 }] },
  { featureType: 'poi', elementType: 'all', stylers: [{ visibility: 'off' }] },
];
