import { Component, input, signal, type OnInit, type WritableSignal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { SliderComponent } from '../slider/slider.component';
import { slidesFrom } from './slides';

export interface TileSlide {
  src: string;
  alt?: string;
  /** A path of the app. */
  url?: string;
  title?: string;
  circle?: unknown;
}

/** Small pictures with a caption, each leading to a screen of the app. */
@Component({
  selector: 'qov-widget-image-slider-a2',
  imports: [RouterLink, SliderComponent],
  template: `
    @if (tiles().length) {
      <ul qovSlider aria-label="Atalhos">
        @for (tile of tiles(); track $index) {
          <li>
            <a [routerLink]="tile.url">
              <span class="picture" [class.circle]="tile.circle" [class.bone]="!tile.ready()">
                <img loading="lazy" [src]="tile.src" [alt]="tile.alt ?? ''" (load)="tile.ready.set(true)" />
              </span>
              <span class="title clamp">{{ tile.title }}</span>
            </a>
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './widget-image-slider-a2.component.css',
})
export class WidgetImageSliderA2Component implements OnInit {
  readonly jsondata = input<string>();
  readonly slides = input<TileSlide[]>();

  protected readonly tiles = signal<(TileSlide & { ready: WritableSignal<boolean> })[]>([]);

  ngOnInit(): void {
    this.loadJsondata();
  }

  loadJsondata(): void {
    const slides = slidesFrom<TileSlide>(this.jsondata()) ?? this.slides() ?? [];
    this.tiles.set(slides.map((slide) => ({ ...slide, ready: signal(false) })));
  }
}
