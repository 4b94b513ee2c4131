import { Directive, inject } from '@angular/core';
import type { ErrorResponse } from '@qov/core/data';
import { BaseBtnAddToCartComponent } from '@qov/plugins/store';
import { Failures } from '../kit';

/** A control that changes the cart, and tells the customer when that is refused. */
@Directive()
export abstract class BuyControl extends BaseBtnAddToCartComponent {
  private readonly failures = inject(Failures);

  protected override tellRefusal(failure: ErrorResponse): void {
    void this.failures.tell(failure);
  }
}
