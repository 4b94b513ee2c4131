import { Component, input } from '@angular/core';
import type { AddressModel } from '@qov/core/data';

/** An address as it stands on an order, one part a line. */
@Component({
  selector: 'qov-address-lines',
  template: `
    @let place = address();
    @if (place.nickname) {
      <b>{{ place.nickname }}</b>
    }
    @for (line of [place.label_line_one, place.label_line_two, place.label_line_three]; track $index) {
      @if (line) {
        <span>{{ line }}</span>
      }
    }
  `,
  styles: `
    :host > * {
      display: block;
    }
  `,
})
export class AddressLinesComponent {
  readonly address = input.required<AddressModel>();
}
