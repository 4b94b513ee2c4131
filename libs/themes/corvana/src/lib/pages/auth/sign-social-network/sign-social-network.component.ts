import { Component, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Platform } from '@ionic/angular/platform';
import { logoFacebook, logoGoogle } from 'ionicons/icons';
import { SocialSignInService, type SocialRequest } from './social-sign-in.service';

/**
 * The buttons to sign in with a social network. They show in a native app only, not in a browser.
 * This app doesn't use the component.
 */
@Component({
  selector: 'qov-sign-social-network',
  imports: [IonButton, IonIcon],
  template: `
    @if (isPhone) {
      <ion-button expand="block" color="light" (click)="signIn('google')">
        <ion-icon slot="start" [icon]="icons.logoGoogle" />
        Entrar com Google
      </ion-button>
      <ion-button expand="block" (click)="signIn('facebook')">
        <ion-icon slot="start" [icon]="icons.logoFacebook" />
        Entrar com Facebook
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--qov-space-3);
    }
  `,
})
export class SignSocialNetworkComponent {
  private readonly networks = inject(SocialSignInService);
  protected readonly isPhone = inject(Platform).is('capacitor');

  /** The request to sign in with. The surrounding page sends it. */
  readonly authenticate = output<SocialRequest>();

  protected readonly icons = { logoFacebook, logoGoogle };

  protected async signIn(network: 'google' | 'facebook'): Promise<void> {
    try {
      const request = await this.networks[network]();
      if (request) this.authenticate.emit(request);
    } catch (failure) {
      // No message: the plug-ins also reject when the customer closes the network's window.
      console.error(failure);
    }
  }
}
