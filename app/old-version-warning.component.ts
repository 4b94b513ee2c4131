import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { SystemBrowser } from '@qov/core/services';

/** Says that the app is outdated, with a button to the app store if both stores' URLs are set. */
@Component({
  selector: 'qov-old-version-warning',
  imports: [IonButton, IonContent],
  template: `
    <ion-content>
      <div class="middle">
        <img src="/assets/corvana/images/updated.svg" alt="update" width="160" height="160" />
        <p>Ops. Seu aplicativo está desatualizado, por favor atualize para uma melhor experiência.</p>
        @if (appUrlAndroid() && appUrlIos()) {
          <ion-button expand="block" (click)="takeMeToTheStore()">Atualizar</ion-button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .middle {
      display: flex;
      flex-direction: column;
      justify-content: center;
      min-height: 100%;
      padding: var(--qov-space-4);
    }
    img {
      align-self: center;
    }
    p {
      margin: var(--qov-space-5) 0;
      text-align: center;
      text-wrap: balance;
    }
    ion-button {
      min-height: 52px;
    }
  `,
})
export class OldVersionWarningComponent {
  private readonly browser = inject(SystemBrowser);

  readonly appUrlAndroid = input<string | null>();
  readonly appUrlIos = input<string | null>();

  takeMeToTheStore(): void {
    const [android, ios] = [this.appUrlAndroid(), this.appUrlIos()];
    if (android && ios) this.browser.openAppStore(android, ios);
  }
}
