import { computed, Directive } from '@angular/core';
import { customerId } from '../../../kit';
import { BaseProductDisplayComponent } from './base-product-display.component';

/** The base class of pages with a list that each customer has of their own. Visitors get none. */
@Directive()
export abstract class PersonalList extends BaseProductDisplayComponent {
  private readonly customer = customerId();
  protected readonly isVisitor = computed(() => this.customer() === undefined);

  protected override filter() {
    return this.customer() === undefined ? undefined : {};
  }
}
