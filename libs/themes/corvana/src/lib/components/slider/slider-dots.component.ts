import { Component, computed, input } from '@angular/core';
import type { SliderComponent } from './slider.component';

/** Shows where a slider stands. Those who do not see it meet its items one by one. */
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
      gap: 6px;
      height: 28px;
      padding-block: 10px;
    }
    button {
      position: relative;
      width: 8px;
      height: 8px;
      border-radius: var(--qov-radius-pill);
      background: var(--qov-line-strong);
    }
    button::after {
      content: '';
      position: absolute;
      inset: -10px -3px;
    }
    .here {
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
