import { Component, inject, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { close } from 'ionicons/icons';
import { WidgetNetworkComponent } from '../../components/widget-network/widget-network.component';

/** The top of a checkout page, with the way back; over another page it closes without a cart. */
@Component({
  selector: 'qov-step-header',
  imports: [IonBackButton, IonButton, IonButtons, IonHeader, IonIcon, IonToolbar, WidgetNetworkComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          @if (overlay) {
            <ion-button aria-label="Fechar" (click)="overlay.dismiss({})">
              <ion-icon slot="icon-only" name="close" aria-hidden="true" />
            </ion-button>
          } @else {
            <ion-back-button text="Voltar" defaultHref="/shopping/cart" />
          }
        </ion-buttons>
        @if (heading()) {
          <h1>{{ heading() }}</h1>
        }
      </ion-toolbar>
      <qov-widget-network />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class StepHeaderComponent {
  readonly heading = input<string>();

  protected readonly overlay = inject(IonModalToken, { optional: true });

  constructor() {
    addIcons({ close });
  }
}
