import { Component, computed, input } from '@angular/core';
import type { SliderComponent } from './slider.component';

/** Dots that show a slider's position. Hidden from screen readers, which read the items one by one. */
@Component({
  selector: 'qov-slider-dots',
  template: `
    @for (place of places(); track place) {
      <button
        type="button"
        tabindex="-1"
        [attr.aria-label]="place + 1"
        [class.here]="place === slider().current()"
        (click)="slider().show(place)"
      ></button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
      height: 28px;
      forced-color-adjust: none;
    }
    button {
      display: grid;
      flex: 0 1 24px;
      place-items: center;
      min-width: 0;
    }
    button::after {
      content: '';
      width: 8px;
      height: 8px;
      border-radius: var(--qov-radius-pill);
      background: var(--qov-line-strong);
    }
    .here {
      flex-basis: 38px;
    }
    .here::after {
      width: 22px;
      background: var(--ion-color-primary);
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class SliderDotsComponent {
  readonly slider = input.required<SliderComponent>();

  protected readonly places = computed(() => {
    const count = this.slider().count();
    return count > 1 ? Array.from({ length: count }, (_, place) => place) : [];
  });
}
