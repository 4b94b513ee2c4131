import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isPricedByKilo } from '@qov/core/data';
import type { OrderLineModel } from '@qov/plugins/store';
import { checkmark, ellipsisHorizontal, swapHorizontal } from 'ionicons/icons';
import { ProductFirstImageComponent } from '../../../../components/product-first-image/product-first-image.component';
import { Dialogs } from '../../../../kit';
import { notesText } from '../line-notes';
import { getAproxWeight, getFulfilledQty, getTotalQty } from '../line-quantities';

/** A line of the order as the collector works through it. */
@Component({
  selector: 'qov-item-row',
  imports: [IonButton, IonIcon, ProductFirstImageComponent],
  templateUrl: './item-row.component.html',
  styleUrl: './item-row.component.css',
})
export class ItemRowComponent {
  private readonly dialogs = inject(Dialogs);

  readonly line = input.required<OrderLineModel>();
  /** Whether the row's buttons are disabled, since the line needs no more work. */
  readonly disabled = input.required<boolean>();
  /** Whether the row has a button to replace the product, in place of the one to pick it. */
  readonly isMissing = input.required<boolean>();
  readonly isPicked = input.required<boolean>();

  readonly more = output();
  readonly found = output();
  readonly replace = output();

  protected readonly icons = { checkmark, ellipsisHorizontal, swapHorizontal };
  protected readonly picked = computed(() => getFulfilledQty(this.line()));
  protected readonly ordered = computed(() => getTotalQty(this.line()));
  protected readonly weight = computed(() => getAproxWeight(this.line()));
  protected readonly notes = computed(() => notesText(this.line()));
  /** Whether the ordered quantity stands below the picked one: together they are too long for one row. */
  protected readonly isWide = computed(() => {
    const { sold, quantity_fulfilled } = this.line();
    return isPricedByKilo(sold) || quantity_fulfilled > 99;
  });

  protected enlargeImg(event: Event): void {
    void this.dialogs.openSmall(ProductFirstImageComponent, {
      name: this.line().product_name,
      inputs: { product: this.line().product ?? null, class: 'big-img' },
      cssClass: 'popover-full',
      event,
    });
  }
}
