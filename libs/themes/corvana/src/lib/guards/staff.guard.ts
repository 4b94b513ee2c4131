import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate, type UrlTree } from '@angular/router';
import { rememberWarehouse } from '@qov/core/data';
import { QOVConfig } from '@qov/core/services';
import { firstValueFrom, timeout } from 'rxjs';
import { isAdmitted } from './staff-access';
import { StaffEntrance } from './staff-entrance.service';

/** After this time without the user's record, the app offers another try. */
const RECORD_TIMEOUT_MS = 15_000;

/** Lets superusers and the members of the staff's groups in. */
@Injectable({ providedIn: 'root' })
export class StaffGuard implements CanActivate {
  private readonly entrance = inject(StaffEntrance);
  private readonly config = inject(QOVConfig);
  private readonly router = inject(Router);

  async canActivate(): Promise<boolean | UrlTree> {
    const user = await firstValueFrom(this.entrance.user.pipe(timeout(RECORD_TIMEOUT_MS)));
    if (!user) return this.router.parseUrl('/welcome');
    if (!isAdmitted(user, await this.config.getCoreConfig('store_manager_config')))
      return this.router.parseUrl('/');
    // Staff see the orders of every store.
    rememberWarehouse(null);
    return true;
  }
}
