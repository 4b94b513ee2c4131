import { Component, input, output, type OnInit } from '@angular/core';
import type { ProductModel } from '@qov/plugins/store';
import { PictureSlidesComponent } from './picture-slides.component';
import { picturesOf, type Picture } from './pictures';

/** The pictures at the head of a product's page. */
@Component({
  selector: 'qov-product-slide-image',
  imports: [PictureSlidesComponent],
  template: `<qov-picture-slides
    [pictures]="imgArray"
    [loops]="allow_scroll"
    (changeIndex)="slideIndex.emit($event)"
  />`,
  styles: `
    :host {
      --slide-height: min(500px, 65vw, 65vh);
      display: block;
      width: var(--slide-height);
    }
    /* The name below stays in sight in wide and in low windows. */
    @media (width >= 768px) or (height < 480px) {
      :host {
        --slide-height: 36vh;
      }
    }
  `,
})
export class ProductSlideImageComponent implements OnInit {
  readonly product = input.required<ProductModel>();
  /** The place of the picture that shows, from 0. */
  readonly slideIndex = output<number>();

  protected imgArray: Picture[] = [];
  protected allow_scroll = false;

  ngOnInit(): void {
    this.imgArray = picturesOf(this.product());
    this.allow_scroll = this.imgArray.length > 1;
  }
}
