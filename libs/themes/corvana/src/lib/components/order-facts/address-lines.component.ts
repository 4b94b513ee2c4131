import { booleanAttribute, Component, input } from '@angular/core';
import type { AddressModel } from '@qov/core/data';
import { WholeNumbersComponent } from '../whole-numbers/whole-numbers.component';

/** An address as it stands on an order, one part a line. */
@Component({
  selector: 'qov-address-lines',
  imports: [WholeNumbersComponent],
  template: `
    @if (!bare() && address().nickname) {
      <b>{{ address().nickname }}</b>
    }
    @for (line of address().labelLines; track $index) {
      <span [qovWholeNumbers]="line"></span>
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
