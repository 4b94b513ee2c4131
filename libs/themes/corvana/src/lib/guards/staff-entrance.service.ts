import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { AuthUserService, QOVConfig } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { firstValueFrom } from 'rxjs';
import { isAdmitted } from './staff-access';

/** Takes the members of the staff from the shop to their own screens. */
@Injectable({ providedIn: 'root' })
export class StaffEntrance {
  private readonly users = inject(AuthUserService);
  private readonly config = inject(QOVConfig);
  private readonly router = inject(Router);

  /** Answers whether the user was led away. */
  async lead(user: UserModel | null): Promise<boolean> {
    const isStaff = await this.isFor(user);
    // Back to the shop would only lead here again.
    if (isStaff) void this.router.navigateByUrl('/staff/dashboard', { replaceUrl: true });
    return isStaff;
  }

  /** Whether the signed-in user, as soon as he is known, belongs to the staff's screens. */
  async isExpected(): Promise<boolean> {
    return this.isFor(await firstValueFrom(this.users.settledUser));
  }

  /** Superusers, and staff without any work in the app, shop like customers. */
  private async isFor(user: UserModel | null): Promise<boolean> {
    if (!user?.is_staff || user.is_superuser) return false;
    return isAdmitted(user, await this.config.getCoreConfig('store_manager_config'));
  }
}
