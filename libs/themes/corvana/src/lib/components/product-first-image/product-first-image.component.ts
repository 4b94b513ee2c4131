import { Component } from '@angular/core';
import { BaseProductFirstImageComponent } from '@qov/plugins/store';

/** A product's main picture, scaled down to fit its container. */
@Component({
  selector: 'qov-product-first-image',
  template: `
    @if (product() !== undefined) {
      @if (loaded()) {
        <img
          [class]="class()"
          [src]="imageSrc()"
          [alt]="alt()"
          loading="lazy"
          decoding="async"
          (error)="setPlaceholderImage()"
        />
      } @else {
        <i class="bone"></i>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: scale-down;
    }
    /* A popover is as high as its content, so the picture sets the height. */
    .big-img {
      height: min(80vw, 70vh);
    }
    /* Not animated, like those of the cards around it. */
    .bone {
      height: 100%;
      border-radius: var(--qov-radius-m);
      animation: none;
    }
  `,
})
export class ProductFirstImageComponent extends BaseProductFirstImageComponent {}
