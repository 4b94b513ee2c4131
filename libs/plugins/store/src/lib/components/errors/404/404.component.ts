import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { ServerResponse } from '@qov/core/services';

/** The page for URLs that do not exist. */
@Component({
  selector: 'qov-error-404',
  imports: [IonButton, RouterLink],
  template: `
    <img src="/assets/corvana/images/404.svg" alt="" />
    <h1>Ops. Página não encontrada</h1>
    <ion-button routerLink="/">Voltar ao início</ion-button>
  `,
  styles: `
    :host {
      min-height: 100%;
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: var(--qov-space-4);
      padding: var(--qov-space-5);
      text-align: center;
    }
    img {
      height: min(120px, 25vh);
    }
    h1 {
      font: inherit;
    }
    ion-button {
      min-width: min(50vw, 320px);
    }
  `,
})
export class PluginStoreError404Component {
  constructor() {
    inject(ServerResponse).setNotFound('Page Not Found');
  }
}
