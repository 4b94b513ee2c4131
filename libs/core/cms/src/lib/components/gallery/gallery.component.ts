import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { readList } from '../read-list';

/** A picture as staff describe it in a page's HTML. */
export interface GalleryImage {
  id?: string | number;
  url?: string;
  /** The browser tab in which `url` opens, as in a link's `target`. */
  target?: string;
  small?: string;
  medium?: string;
  big?: string;
  alt?: string;
  title?: string;
  description?: string;
}

const INTERVAL_MS = 5000;

/** Addresses that carry a script would run with the customer's sign-in. */
const carriesScript = (url: string) => /^(javascript|data|vbscript):/i.test(url.replace(/[^!-~]/g, ''));

/** Pictures in a row that moves by itself or by swipes. A picture may be a link. */
@Component({
  selector: 'image-gallery',
  imports: [NgTemplateOutlet],
  templateUrl: './gallery.component.html',
  styleUrl: './gallery.component.css',
})
export class CoreCmsGalleryComponent {
  readonly images = input('');
  /** Flags come as text from the page's HTML: any text but an empty one is on. */
  readonly arrows = input<string>();
  readonly indicators = input<string>();
  readonly interval = input<string>();
  readonly pauseOnHover = input(false);

  readonly widthS = '768px';
  readonly widthM = '992px';

  readonly image_array = computed(() =>
    readList<GalleryImage>(this.images()).map((image, at) => ({
      ...image,
      id: image.id || `${at}_banner_image`,
    })),
  );
  protected readonly hasIndicators = computed(() =>
    this.indicators() === undefined ? this.image_array().length > 1 : Boolean(this.indicators()),
  );
  protected readonly current = signal(0);

  private readonly router = inject(Router);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly track = viewChild<ElementRef<HTMLElement>>('track');

  constructor() {
    effect((onCleanup) => {
      const next = this.current() + 1;
      const wait = Number(this.interval() ?? INTERVAL_MS);
      const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
      if (!(wait > 0) || this.image_array().length < 2 || isStill) return;
      const timer = setInterval(() => {
        if (!this.pauseOnHover() || !this.element.matches(':hover')) this.show(next);
      }, wait);
      onCleanup(() => clearInterval(timer));
    });
  }

  /** Scrolls to a picture. `at` may be one past either end: the first picture follows the last one. */
  protected show(at: number): void {
    const track = this.track()?.nativeElement;
    const count = this.image_array().length;
    track?.scrollTo({ left: ((at + count) % count) * track.clientWidth, behavior: 'smooth' });
  }

  protected follow({ scrollLeft, clientWidth }: HTMLElement): void {
    if (clientWidth) this.current.set(Math.round(scrollLeft / clientWidth));
  }

  /** Follows the link of a picture: in a browser tab if it has a `target` or a dot, else to a screen of the app. */
  action({ url, target }: GalleryImage): void {
    if (!url || carriesScript(url)) return;
    if (target || url.includes('.')) {
      const opened = window.open(url, target || '_blank');
      if (opened && opened !== window) opened.opener = null;
      return;
    }
    void this.router.navigateByUrl(`/${url.replace(/^\/+/, '')}`);
  }
}
