import { Component, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { Dialogs } from '../../kit';

/** The sort orders that a customer can choose, by the expression that the product list's query takes. */
export const SORTINGS = {
  pricing_sorting: 'Menor Preço',
  '-pricing_sorting': 'Maior Preço',
  name: 'A → Z',
  '-name': 'Z → A',
} as const;

/** `clear` leaves the sort order to the server. */
export type Sorting = keyof typeof SORTINGS | 'clear';

/** Opens at the tapped control. Resolves to undefined when the customer leaves the sort order as it is. */
export const chooseSorting = (dialogs: Dialogs, tap: Event, isWanted?: () => boolean) =>
  dialogs.openSmall<Sorting>(ProductSortComponent, { name: 'Ordenar', event: tap, isWanted });

/** The menu of a product list's sort orders. */
@Component({
  selector: 'market-product-sort-popover',
  imports: [IonItem, IonLabel, IonList],
  template: `
    <ion-list>
      @for (row of rows; track row.key) {
        <ion-item
          button
          [detail]="false"
          [lines]="$last ? 'none' : 'full'"
          (click)="sortingSelected(row.key)"
        >
          <ion-label>{{ row.text }}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    ion-list {
      padding: 0;
    }
    ion-item {
      --min-height: 52px;
      font-size: var(--qov-text-l);
    }
  `,
})
export class ProductSortComponent {
  private readonly dialogs = inject(Dialogs);

  protected readonly rows = Object.entries({ ...SORTINGS, clear: 'Limpar' }).map(([key, text]) => ({
    key: key as Sorting,
    text,
  }));

  protected sortingSelected(key: Sorting): void {
    void this.dialogs.close(key);
  }
}
