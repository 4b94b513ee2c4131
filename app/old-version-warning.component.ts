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
      <div class="instead">
        <img src="/assets/corvana/images/updated.svg" alt="update" width="160" height="160" />
        <p>Ops. Seu aplicativo está desatualizado, por favor atualize para uma melhor experiência.</p>
        @if (appUrlAndroid() && appUrlIos()) {
          <ion-button (click)="takeMeToTheStore()">Atualizar</ion-button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    .instead {
      justify-content: center;
      min-height: 100%;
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
