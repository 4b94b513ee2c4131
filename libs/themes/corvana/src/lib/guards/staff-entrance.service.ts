import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { AuthUserService, QOVConfig } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { first, firstValueFrom } from 'rxjs';
import { customerId, PageHistory } from '../kit';
import { isAdmitted } from './staff-access';

/** Takes the members of the staff from the shop to their own screens. */
@Injectable({ providedIn: 'root' })
export class StaffEntrance {
  private readonly users = inject(AuthUserService);
  private readonly config = inject(QOVConfig);
  private readonly router = inject(Router);
  private readonly history = inject(PageHistory);
  private readonly signedInId = customerId();

  /** Emits the signed-in user once, or null for visitors. */
  readonly user = this.users.userChanges.pipe(
    // On a bad network the record comes late; until then there is none, or that of the previous user.
    first((user) => user?.id === this.signedInId()),
  );

  /** Resolves to whether the user was taken to the staff's screens. */
  async lead(user: UserModel | null): Promise<boolean> {
    if (!(await this.isFor(user))) return false;
    // Going back to a page of the shop would only lead here again.
    this.history.forgetOthers();
    void this.router.navigateByUrl('/staff/dashboard', { replaceUrl: true });
    return true;
  }

  /** Whether the signed-in user belongs to the staff's screens. Waits for the user's record. */
  async isExpected(): Promise<boolean> {
    return this.isFor(await firstValueFrom(this.user));
  }

  /** Superusers, and staff without any work in the app, shop like customers. */
  private async isFor(user: UserModel | null): Promise<boolean> {
    if (!user?.is_staff || user.is_superuser) return false;
    return isAdmitted(user, await this.config.getCoreConfig('store_manager_config'));
  }
}
