import { Component, computed, input } from '@angular/core';

const BRANDS = ['mastercard', 'visa', 'elo'];

/** The mark of a card brand; an empty box for one that has no picture here. This app doesn't use it. */
@Component({
  selector: 'qov-cc-img',
  template: `
    @if (picture(); as address) {
      <img [src]="address" [alt]="cc()" />
    }
  `,
  styles: `
    :host {
      display: block;
      width: 73px;
      height: 41px;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
  `,
})
export class CcImgComponent {
  readonly cc = input<string>();

  protected readonly picture = computed(() => {
    const brand = this.cc();
    return brand && BRANDS.includes(brand) ? `/assets/corvana/images/card-${brand}.svg` : undefined;
  });
}
