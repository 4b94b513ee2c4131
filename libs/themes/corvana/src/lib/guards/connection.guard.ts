import { inject, Injectable } from '@angular/core';
import type { CanActivate } from '@angular/router';
import { AlertController } from '@ionic/angular/alert-controller';
import { NetworkStatus } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';

/** Keeps a phone without connection out of the checkout, and says why. */
@Injectable({ providedIn: 'root' })
export class ConnectionGuard implements CanActivate {
  private readonly network = inject(NetworkStatus);
  private readonly alerts = inject(AlertController);

  async canActivate(): Promise<boolean> {
    const isConnected = await firstValueFrom(this.network.isConnected);
    if (!isConnected) await this.showAlert();
    return isConnected;
  }

  async showAlert(): Promise<void> {
    const alert = await this.alerts.create({
      header: 'Falha de conexão',
      message: 'Ocorreu um problema, por favor tente novamente',
      buttons: ['OK'],
    });
    await alert.present();
  }
}
