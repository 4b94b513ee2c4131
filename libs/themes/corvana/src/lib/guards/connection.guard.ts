import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate, type UrlTree } from '@angular/router';
import { NetworkStatus } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { Failures } from '../kit';

/** Keeps a phone without connection out of the checkout, and says why. */
@Injectable({ providedIn: 'root' })
export class ConnectionGuard implements CanActivate {
  private readonly network = inject(NetworkStatus);
  private readonly failures = inject(Failures);
  private readonly router = inject(Router);

  async canActivate(): Promise<boolean | UrlTree> {
    const isConnected = await firstValueFrom(this.network.isConnected);
    // The navigation must not wait until the alert has been read.
    if (!isConnected) void this.showAlert();
    // If no page is open yet, one must open.
    return isConnected || (!this.router.navigated && this.router.parseUrl('/'));
  }

  showAlert(): Promise<void> {
    return this.failures.tellNoConnection();
  }
}
