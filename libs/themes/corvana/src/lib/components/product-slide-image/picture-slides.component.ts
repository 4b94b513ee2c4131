import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
  signal,
  viewChild,
  type ElementRef,
} from '@angular/core';
import type { Picture } from './pictures';

/** Pictures that a thumb slides through, one at a time. */
@Component({
  selector: 'qov-picture-slides',
  template: `
    <div #track class="track" (scroll)="follow()">
      @for (picture of slides(); track $index) {
        <img
          [src]="picture.imgSrc"
          [alt]="picture.imgAlt"
          [attr.aria-hidden]="isRepeated($index) || null"
          decoding="async"
        />
      }
    </div>
    @if (loops()) {
      <div class="dots" aria-hidden="true">
        @for (picture of pictures(); track $index) {
          <i [class.on]="$index === shown()"></i>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .track {
      display: flex;
      gap: 15px;
      height: var(--slide-height, 100%);
      overflow: auto hidden;
      overscroll-behavior-x: contain;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    img {
      flex: 0 0 100%;
      width: 100%;
      height: 100%;
      object-fit: contain;
      scroll-snap-align: center;
      scroll-snap-stop: always;
    }
    .dots {
      display: flex;
      justify-content: center;
      gap: 6px;
      padding: 10px 0;
    }
    .dots i {
      width: 8px;
      height: 8px;
      border-radius: var(--qov-radius-pill);
      background: var(--qov-line-strong);
    }
    .dots .on {
      width: 22px;
      background: var(--ion-color-primary);
    }
  `,
})
export class PictureSlidesComponent {
  readonly pictures = input.required<Picture[]>();
  /** After the last picture comes the first, and dots tell how many there are. */
  readonly loops = input(false);
  readonly start = input(0);

  readonly changeIndex = output<number>();

  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');
  protected readonly shown = signal(0);
  /** A looping row has its last picture again before the first, and its first after the last. */
  protected readonly slides = computed(() => {
    const pictures = this.pictures();
    return this.loops() ? [pictures.at(-1)!, ...pictures, pictures[0]!] : pictures;
  });

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      this.shown.set(this.start());
      // Also tells when a modal gets its size, without which nothing can be scrolled.
      const resizes = new ResizeObserver(() => this.goTo(this.shown()));
      resizes.observe(this.track().nativeElement);
      destroyRef.onDestroy(() => resizes.disconnect());
    });
  }

  protected isRepeated(slide: number): boolean {
    return this.loops() && (slide === 0 || slide > this.pictures().length);
  }

  protected follow(): void {
    const { scrollLeft } = this.track().nativeElement;
    const place = scrollLeft / this.step;
    const slide = Math.round(place);
    const count = this.pictures().length;
    const index = this.loops() ? (slide - 1 + count) % count : slide;
    if (index !== this.shown()) {
      this.shown.set(index);
      this.changeIndex.emit(index);
    }
    // At rest on a repeated picture: on to the real one, which looks the same.
    if (this.isRepeated(slide) && Math.abs(place - slide) < 0.01) this.goTo(index);
  }

  private goTo(index: number): void {
    const left = (this.loops() ? index + 1 : index) * this.step;
    this.track().nativeElement.scrollTo({ left, behavior: 'instant' });
  }

  private get step(): number {
    return this.track().nativeElement.clientWidth + 15;
  }
}
