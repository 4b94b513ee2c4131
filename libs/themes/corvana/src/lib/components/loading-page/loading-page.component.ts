import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** Fills a page that is still loading. */
@Component({
  selector: 'qov-loading-page',
  imports: [IonSpinner],
  template: `
    @if (loading()) {
      <div role="status">
        <span class="visually-hidden">Carregando</span>
        <ion-spinner color="primary" aria-hidden="true" />
      </div>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    div {
      display: grid;
      place-items: center;
      height: 100%;
    }
    ion-spinner {
      width: 40px;
      height: 40px;
    }
  `,
})
export class LoadingPageComponent {
  readonly loading = input<boolean>();
}
