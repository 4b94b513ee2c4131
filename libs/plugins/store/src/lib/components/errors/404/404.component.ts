/*
 * Shows a fixed not-found message with a button that leads back to the start page, and reports the
 * missing page through `ServerResponse` as soon as the component is created.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { ServerResponse } from '@qov/core/services';

/** The page for URLs that do not exist. */
@Component({
  selector: 'qov-error-404',
  host: { class: 'instead' },
  imports: [IonButton, RouterLink],
  template: `
    <img src="/assets/corvana/images/404.svg" alt="" />
    <h1>Ops. Página não encontrada</h1>
    <ion-button routerLink="/">Voltar ao início</ion-button>
  `,
  styles: `
    :host {
      justify-content: center;
      min-height: 100%;
    }
    img {
      height: min(120px, 25vh);
    }
    h1 {
      font: inherit;
    }
  `,
})
export class PluginStoreError404Component {
  constructor() {
    // `inject` needs an injection context, which the constructor provides; in a later lifecycle
    // hook the same call would throw.
    inject(ServerResponse).setNotFound('Page Not Found');
  }
}
