import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate, type UrlTree } from '@angular/router';
import { AuthUserService, BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { UserModel } from '@qov/core/users';
import { firstValueFrom } from 'rxjs';
import { isInGroup, type StaffGroup } from './staff-access';

/**
 * Lets superusers and the members of one group in. Other users stay on their page or, if they have opened the app at
 * this URL or signed in where a colleague was at work, come to the staff's first screen.
 */
abstract class StaffWorkGuard implements CanActivate {
  protected abstract readonly work: StaffGroup;
  private readonly users = inject(AuthUserService);
  private readonly config = inject(QOVConfig);
  private readonly store = inject(BrevaneDataStore);
  private readonly router = inject(Router);

  async canActivate(): Promise<boolean | UrlTree> {
    if (await this.isAdmitted()) return true;
    const hasPage = this.router.navigated && !this.router.url.startsWith('/auth/');
    return hasPage ? false : this.router.parseUrl('/staff/dashboard');
  }

  private async isAdmitted(): Promise<boolean> {
    const settings = await this.config.getCoreConfig('store_manager_config');
    const user = await firstValueFrom(this.users.userChanges);
    if (!user || !(this.work in settings)) return false;
    if (user.is_superuser) return true;
    if (!user.groups?.length) await this.loadGroups(user);
    return isInGroup(user, this.work, settings);
  }

  /** Some responses contain the user without groups. */
  private async loadGroups(user: UserModel): Promise<void> {
    try {
      const { groups } = await firstValueFrom(
        this.store.findRecord(UserModel, user.id, { include: 'groups' }),
      );
      const present = await firstValueFrom(this.users.userChanges);
      // If the user has signed out meanwhile, `setUser` would bring them back.
      if (present?.id !== user.id) return;
      user.groups = groups;
      this.users.setUser(user);
    } catch {
      // Without an answer the user counts as a member of no group.
    }
  }
}

@Injectable({ providedIn: 'root' })
export class CollectorGuard extends StaffWorkGuard {
  protected readonly work = 'collector_groups';
}

@Injectable({ providedIn: 'root' })
export class DeliveryGuard extends StaffWorkGuard {
  protected readonly work = 'delivery_groups';
}

@Injectable({ providedIn: 'root' })
export class PickupGuard extends StaffWorkGuard {
  protected readonly work = 'pickup_groups';
}

@Injectable({ providedIn: 'root' })
export class PackingGuard extends StaffWorkGuard {
  protected readonly work = 'packing_groups';
}
