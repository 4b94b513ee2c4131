import { inject, Injectable } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { SystemBrowser } from '@qov/core/services';
import { OldVersionWarningComponent } from './old-version-warning.component';

/** Covers an outdated app for good and leads to the new version. */
@Injectable({ providedIn: 'root' })
export class UpdateNotice {
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertController);
  private readonly browser = inject(SystemBrowser);

  async show(appUrlAndroid: string, appUrlIos: string): Promise<void> {
    const screen = await this.modals.create({
      component: OldVersionWarningComponent,
      componentProps: { appUrlAndroid, appUrlIos },
      backdropDismiss: false,
      canDismiss: false,
    });
    const alert = await this.alerts.create({
      header: 'Hora de Atualizar',
      message:
        'Identificamos que seu aplicativo esta desatualizado! Por favor atualize ele para uma melhor experiência',
      buttons: [{ text: 'Atualizar', handler: () => this.browser.openAppStore(appUrlAndroid, appUrlIos) }],
    });
    await screen.present();
    await alert.present();
  }
}
