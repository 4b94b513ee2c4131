/*
 * Shows a dialog with a price slider that has two knobs, and a button that closes it.
 * `openFilters` opens the component through the `Dialogs` instance its caller passes in; the
 * component closes itself through the one it injects. The slider gets its starting positions from
 * `start`.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonRange } from '@ionic/angular/ion-range';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Dialogs } from '../../kit';
import { optionsOutline } from 'ionicons/icons';

/**
 * Takes `dialogs` as a parameter because a plain function may be called outside an injection
 * context, where `inject` throws. The component is declared further down, which is fine as long as
 * this runs after the module has loaded. It returns what `open` returns, so that a caller can
 * await it.
 */
export const openFilters = (dialogs: Dialogs) => dialogs.open(FiltersModalComponent, { name: 'Filtros' });

/** Lets the customer choose a price range. This app doesn't use it. */
@Component({
  selector: 'market-filters-modal',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonRange,
    IonToolbar,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-icon slot="start" [icon]="icons.optionsOutline" />
        <h1>Filtros</h1>
        <ion-buttons slot="end">
          <ion-button (click)="dismiss()">Fechar</ion-button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-list class="card">
        <ion-item lines="none">
          <div>
            <ion-label aria-hidden="true">Price</ion-label>
            <ion-range
              aria-label="Price"
              dualKnobs
              pin
              snaps
              ticks
              [min]="0"
              [max]="1000"
              [step]="50"
              [value]="start"
            >
              <span slot="start">$ 0</span>
              <span slot="end">$ 1000</span>
            </ion-range>
          </div>
        </ion-item>
      </ion-list>
    </ion-content>
  `,
  styles: `
    ion-icon {
      margin-inline-start: var(--qov-space-4);
      font-size: 24px;
    }
    ion-list {
      margin: var(--qov-space-4);
    }
    ion-item div {
      flex: 1;
      padding-block: var(--qov-space-4);
    }
  `,
})
export class FiltersModalComponent {
  private readonly dialogs = inject(Dialogs);

  protected readonly icons = { optionsOutline };
  /**
   * With `dualKnobs`, `ion-range` works with an object of this form instead of a single number.
   * Both values must lie within the template's `min` and `max`, 0 and 1000, with `lower` not above
   * `upper`.
   */
  protected readonly start = { lower: 200, upper: 620 };

  protected dismiss(): void {
    // The call names no dialog, so it is the service that determines which one closes. The click
    // handler has nothing left to do afterwards and doesn't wait.
    void this.dialogs.close({});
  }
}
