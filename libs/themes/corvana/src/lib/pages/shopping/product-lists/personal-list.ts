import { computed, Directive, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AuthUserService } from '@qov/core/services';
import { BaseProductDisplayComponent } from './base-product-display.component';

/** A list that the shop keeps for each of its customers. */
@Directive()
export abstract class PersonalList extends BaseProductDisplayComponent {
  private readonly user = toSignal(inject(AuthUserService).userChanges);
  private readonly customer = computed(() => this.user()?.id);
  protected readonly isVisitor = computed(() => this.user() !== undefined && !this.customer());

  protected override filter() {
    return this.customer() ? {} : undefined;
  }
}
