import { Component, computed, ElementRef, inject, input, signal, type OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { AnalyticsService, SystemBrowser } from '@qov/core/services';
import { Dialogs } from '../../kit';
import { SliderDotsComponent } from '../slider/slider-dots.component';
import { SliderComponent } from '../slider/slider.component';
import { slidesFrom } from './slides';

interface BannerLink {
  title?: string;
  href?: string;
  target?: string;
}

/** A banner leads to its `href`, or lets the customer choose among its `links`. */
export interface BannerSlide extends BannerLink {
  src: string;
  alt?: string;
  links?: BannerLink[];
}

/** How many banners can be visible at each side of the middle one while the row moves. */
const NEIGHBOURS = 2;

/** An attribute without text counts as absent. */
const numberOr = (absent: number, text: string) =>
  text && Number.isFinite(Number(text)) ? Number(text) : absent;

/** The shop's wide banners, one at a time, in an endless row. */
@Component({
  selector: 'qov-widget-image-slider-a1',
  imports: [SliderComponent, SliderDotsComponent],
  template: `
    @if (row().length) {
      <ul
        qovSlider
        #slider="qovSlider"
        aria-label="Destaques"
        [copies]="copies()"
        [turnEvery]="autoplay() === 'true' ? turnEvery() : 0"
        [turnTime]="turnTime()"
      >
        @for (slide of row(); track $index) {
          @let place = $index - copies();
          @let isCopy = place < 0 || place >= banners().length;
          <li [class.current]="place === slider.current()" [attr.aria-hidden]="isCopy ? true : null">
            <button type="button" [tabIndex]="isCopy ? -1 : 0" (click)="goToLink(slide)">
              <img
                [attr.loading]="isFirst && place === 0 ? 'eager' : 'lazy'"
                [attr.fetchpriority]="isFirst && place === 0 ? 'high' : null"
                [src]="slide.src"
                [alt]="slide.alt || 'Destaque ' + (place + 1)"
              />
              <b aria-hidden="true">{{ slide.alt }}</b>
            </button>
          </li>
        }
      </ul>
      @if (pager() !== 'false') {
        <qov-slider-dots [slider]="slider" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    ul {
      align-items: start;
      gap: 8px;
      padding: 12px 0 0;
      scrollbar-width: none;
    }
    li {
      flex: 0 0 min(90%, 640px, 120vh);
      scroll-snap-align: center;
      scroll-snap-stop: always;
    }
    li:only-child {
      margin-inline: auto;
    }
    /* The row is as high as the banner in its middle. */
    li:not(.current) {
      height: 0;
    }
    button {
      display: block;
      position: relative;
      width: 100%;
      border-radius: var(--qov-radius-xl);
      overflow: hidden;
      background: var(--ion-color-light-shade);
    }
    img {
      display: block;
      width: 100%;
      /* Reserves space in the usual shape until the picture has loaded. */
      aspect-ratio: auto 24 / 11;
    }
    /* The words stand in for a picture that could not be loaded. */
    img.missing {
      aspect-ratio: 24 / 11;
    }
    img:not(.missing) + b {
      display: none;
    }
    b {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      padding: var(--qov-space-5);
      font-size: min(var(--qov-text-xl), 5.5vw);
      text-align: center;
    }
  `,
})
export class WidgetImageSliderA1Component implements OnInit {
  readonly jsondata = input<string>();
  readonly slides = input<BannerSlide[]>();
  readonly pager = input<string>();
  readonly autoplay = input<string>();
  readonly duration = input('');
  readonly speed = input('');
  readonly random = input<string>();

  private readonly router = inject(Router);
  private readonly dialogs = inject(Dialogs);
  private readonly analytics = inject(AnalyticsService);
  private readonly browser = inject(SystemBrowser);

  /** A slider at the top of a page loads its first picture with priority. */
  protected readonly isFirst = inject<ElementRef<Element>>(ElementRef).nativeElement.matches(':first-child');
  protected readonly banners = signal<BannerSlide[]>([]);
  protected readonly copies = computed(() => (this.banners().length > 1 ? NEIGHBOURS : 0));
  /** The banners between the copies that make the row endless. */
  protected readonly row = computed(() => {
    const [banners, copies] = [this.banners(), this.copies()];
    return copies ? [...banners.slice(-copies), ...banners, ...banners.slice(0, copies)] : banners;
  });
  protected readonly turnEvery = computed(() => numberOr(3000, this.duration()));
  protected readonly turnTime = computed(() => numberOr(300, this.speed()));

  /** The picture of the latest tap, for the trackers. */
  private picture = '';

  ngOnInit(): void {
    this.loadJsondata();
  }

  loadJsondata(): void {
    const banners = slidesFrom<BannerSlide>(this.jsondata()) ?? this.slides() ?? [];
    this.banners.set(this.random() === 'true' ? [...banners].sort(() => 0.5 - Math.random()) : banners);
  }

  async goToLink({ src, links, href, target }: BannerSlide): Promise<void> {
    this.picture = src;
    if (links) await this.showLinkOptions(links);
    else if (href) await this.openLink(href, target).catch(() => undefined);
  }

  async showLinkOptions(links: BannerLink[]): Promise<void> {
    const options = links.flatMap(({ title, href, target }) =>
      title && href && target ? { text: title, value: { href, target } } : [],
    );
    const link = await this.dialogs.choose('Links', options);
    if (link) await this.openLink(link.href, link.target).catch(() => undefined);
  }

  /** Throws if the browser blocks the new window. */
  async openLink(href: string, target?: string): Promise<void> {
    this.report(href);
    if (target !== '_system') {
      await this.router.navigateByUrl(href);
    } else if (!this.browser.open(href)) {
      const hint = 'Please disable your Pop-up blocker and try again.';
      console.error(hint);
      throw new Error(hint);
    }
  }

  private report(href: string): void {
    const promotion = href.split('/').at(-1)!;
    this.analytics.pixelEvent('BannerLinkA1', { url: href, banner_img: this.picture }, 'trackCustom');
    this.analytics.firebaseEvent('select_promotion', {
      promotion_id: promotion,
      promotion_name: promotion,
      creative_name: promotion,
      creative_slot: 'BannerLinkA1',
      location_id: 'BannerLinkA1',
    });
  }
}
