import { computed, Directive, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TokenStorage } from '@qov/core/services';
import { map } from 'rxjs';
import { BaseProductDisplayComponent } from './base-product-display.component';

/** A list that the shop keeps for each of its customers. */
@Directive()
export abstract class PersonalList extends BaseProductDisplayComponent {
  /** The token tells whose list it is: the customer's own record may be late, or not come at all. */
  private readonly customer = toSignal(
    inject(TokenStorage).changes.pipe(map((token) => (token.isValid() ? token.payload?.user_id : undefined))),
  );
  protected readonly isVisitor = computed(() => this.customer() === undefined);

  protected override filter() {
    return this.customer() === undefined ? undefined : {};
  }
}
