import { Component, inject, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { WidgetNetworkComponent } from '../../components/widget-network/widget-network.component';
import { CloseButtonComponent, PageHistory } from '../../kit';

/** The header of a checkout page. Its button leads back, or closes a modal without a result. */
@Component({
  selector: 'qov-step-header',
  imports: [CloseButtonComponent, IonBackButton, IonButtons, IonHeader, IonToolbar, WidgetNetworkComponent],
  template: `
    <ion-header>
      <ion-toolbar>
        @if (overlay) {
          <qov-close-button slot="start" (click)="overlay.dismiss({})" />
        } @else {
          <ion-buttons slot="start">
            <ion-back-button text="Voltar" [defaultHref]="below" />
          </ion-buttons>
        }
        @if (heading()) {
          <h1>{{ heading() }}</h1>
        }
      </ion-toolbar>
      <qov-widget-network />
    </ion-header>
  `,
  styles: ':host { display: contents; }',
})
export class StepHeaderComponent {
  readonly heading = input<string>();

  protected readonly overlay = inject(IonModalToken, { optional: true });
  protected readonly below = inject(PageHistory).below ?? '/shopping/cart';
}
