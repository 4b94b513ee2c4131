import { inject, Injectable } from '@angular/core';
import type { CanActivate } from '@angular/router';
import { NetworkStatus } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { Failures } from '../kit';

/** Keeps a phone without connection out of the checkout, and says why. */
@Injectable({ providedIn: 'root' })
export class ConnectionGuard implements CanActivate {
  private readonly network = inject(NetworkStatus);
  private readonly failures = inject(Failures);

  async canActivate(): Promise<boolean> {
    const isConnected = await firstValueFrom(this.network.isConnected);
    // The navigation must not wait until the alert has been read.
    if (!isConnected) void this.showAlert();
    return isConnected;
  }

  showAlert(): Promise<void> {
    return this.failures.tellNoConnection();
  }
}
