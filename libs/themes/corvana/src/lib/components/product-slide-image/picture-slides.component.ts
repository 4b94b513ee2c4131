import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  input,
  output,
  viewChild,
} from '@angular/core';
import { SliderDotsComponent } from '../slider/slider-dots.component';
import { SliderComponent } from '../slider/slider.component';
import { PLACEHOLDER, type Picture } from './pictures';

/** Pictures to swipe through, one at a time. */
@Component({
  selector: 'qov-picture-slides',
  imports: [SliderComponent, SliderDotsComponent],
  template: `
    <ul
      qovSlider
      #slider="qovSlider"
      aria-label="Imagens do produto"
      tabindex="0"
      [copies]="copies()"
      [class.dotted]="loops()"
    >
      @for (picture of slides(); track $index) {
        <li [attr.aria-hidden]="isCopy($index) || null">
          <img
            [src]="picture.imgSrc"
            [alt]="picture.imgAlt"
            decoding="async"
            (error)="picture.imgSrc = placeholder"
          />
        </li>
      }
    </ul>
    @if (loops()) {
      <qov-slider-dots [slider]="slider" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    ul {
      gap: 15px;
      height: var(--slide-height, 100%);
      padding: 0;
    }
    .dotted {
      scrollbar-width: none;
    }
    li {
      flex: 0 0 100%;
      scroll-snap-align: center;
      scroll-snap-stop: always;
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
  `,
})
export class PictureSlidesComponent {
  readonly pictures = input.required<Picture[]>();
  /** After the last picture comes the first, and dots tell how many there are. */
  readonly loops = input(false);
  /** The index of the picture to begin with, where the row does not loop. */
  readonly start = input(0);

  readonly changeIndex = output<number>();

  private readonly slider = viewChild.required(SliderComponent);
  private readonly row = viewChild.required(SliderComponent, { read: ElementRef<HTMLElement> });
  protected readonly placeholder = PLACEHOLDER;
  protected readonly copies = computed(() => (this.loops() ? 1 : 0));
  protected readonly slides = computed(() => {
    const pictures = this.pictures();
    return this.loops() ? [pictures.at(-1)!, ...pictures, pictures[0]!] : pictures;
  });

  constructor() {
    effect(() => this.changeIndex.emit(this.slider().current()));
    afterNextRender(() => this.start() && this.goToStart());
  }

  protected isCopy(slide: number): boolean {
    return this.loops() && (slide === 0 || slide > this.pictures().length);
  }

  /** A modal gets its size only when it shows, and nothing can be scrolled before. */
  private goToStart(): void {
    const row = this.row().nativeElement;
    const sized = new ResizeObserver(() => {
      if (!row.clientWidth) return;
      row.scrollLeft = (row.children[this.start()] as HTMLElement).offsetLeft;
      sized.disconnect();
    });
    sized.observe(row);
  }
}
