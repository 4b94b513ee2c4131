import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { QOVConfig } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { isAdmitted } from './staff-access';

/** Takes the members of the staff from the shop to their own screens. */
@Injectable({ providedIn: 'root' })
export class StaffEntrance {
  private readonly config = inject(QOVConfig);
  private readonly router = inject(Router);

  /** Answers whether the user was led away. Superusers, and staff without any work in the app, shop like customers. */
  async lead(user: UserModel | null): Promise<boolean> {
    if (!user?.is_staff || user.is_superuser) return false;
    const isStaff = isAdmitted(user, await this.config.getCoreConfig('store_manager_config'));
    // Back to the shop would only lead here again.
    if (isStaff) void this.router.navigateByUrl('/staff/dashboard', { replaceUrl: true });
    return isStaff;
  }
}
