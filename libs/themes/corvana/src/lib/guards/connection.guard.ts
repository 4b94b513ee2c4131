import { inject, Injectable } from '@angular/core';
import type { CanActivate } from '@angular/router';
import { AlertController } from '@ionic/angular/alert-controller';
import { NetworkStatus } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { showConnectionAlert } from '../components/connection-alert';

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

  showAlert(): Promise<void> {
    return showConnectionAlert(this.alerts);
  }
}
