import { booleanAttribute, Component, input } from '@angular/core';
import type { AddressModel } from '@qov/core/data';

/** An address as it stands on an order, one part a line. */
@Component({
  selector: 'qov-address-lines',
  template: `
    @if (!bare() && address().nickname) {
      <b>{{ address().nickname }}</b>
    }
    @for (line of address().labelLines; track $index) {
      <span>{{ line }}</span>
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
  /** Leaves out the customer's own name for the address. */
  readonly bare = input(false, { transform: booleanAttribute });
}
