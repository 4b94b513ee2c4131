import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate, type UrlTree } from '@angular/router';
import { rememberWarehouse } from '@qov/core/data';
import { AuthUserService, QOVConfig } from '@qov/core/services';
import { firstValueFrom } from 'rxjs';
import { isAdmitted } from './staff-access';

/** Lets superusers and the members of the staff's groups in. */
@Injectable({ providedIn: 'root' })
export class StaffGuard implements CanActivate {
  private readonly users = inject(AuthUserService);
  private readonly config = inject(QOVConfig);
  private readonly router = inject(Router);

  async canActivate(): Promise<boolean | UrlTree> {
    const user = await firstValueFrom(this.users.userChanges);
    if (!user) return this.router.parseUrl('/welcome');
    if (!isAdmitted(user, await this.config.getCoreConfig('store_manager_config')))
      return this.router.parseUrl('/');
    // Staff see the orders of every store.
    rememberWarehouse(null);
    return true;
  }
}
