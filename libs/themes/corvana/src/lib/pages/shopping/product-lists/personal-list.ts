import { computed, Directive } from '@angular/core';
import { customerId } from '../../../kit';
import { BaseProductDisplayComponent } from './base-product-display.component';

/** A list that the shop keeps for each of its customers. */
@Directive()
export abstract class PersonalList extends BaseProductDisplayComponent {
  private readonly customer = customerId();
  protected readonly isVisitor = computed(() => this.customer() === undefined);

  protected override filter() {
    return this.customer() === undefined ? undefined : {};
  }
}
