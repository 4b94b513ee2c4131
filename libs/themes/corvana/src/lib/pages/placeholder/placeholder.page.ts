import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** Stands where a screen is still to come. */
@Component({
  selector: 'qov-placeholder',
  imports: [
    IonBackButton,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonRouterLink,
    IonToolbar,
    RouterLink,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button text="Voltar" defaultHref="/home" /></ion-buttons>
        <h1>{{ heading() }}</h1>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <section>
        <svg viewBox="0 0 96 120" aria-hidden="true">
          <path
            d="M4 37h88l-7 71a9 9 0 0 1-9 8H20a9 9 0 0 1-9-8zM27 48V25a21 21 0 0 1 42 0v23M34 72v6M62 72v6M34 92c7 9 21 9 28 0"
          />
        </svg>
        <p><b>Em breve</b><br />Estamos preparando esta página para você</p>
        <ion-button routerLink="/home" routerDirection="root">Voltar ao início</ion-button>
      </section>
    </ion-content>
  `,
  styles: `
    section {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: var(--qov-space-4);
      min-height: 100%;
      padding: var(--qov-space-5);
      text-align: center;
    }
    svg {
      width: 128px;
      fill: none;
      stroke: var(--ion-color-medium);
      stroke-width: 6;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
    ion-button {
      min-width: min(50vw, 320px);
    }
  `,
})
export class PlaceholderPage {
  readonly heading = input('');
}
