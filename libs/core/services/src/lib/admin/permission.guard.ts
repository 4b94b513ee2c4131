import { inject, Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, CanActivate } from '@angular/router';
import { AccessList } from '../auth';
import { RoleProvider } from './role-provider.service';

/**
 * Opens a route to users with the right that its data names, as in
 * `{ permission: 'admin', resource: 'add_logentry' }`. A route that names none stays shut.
 * This app doesn't use it.
 */
@Injectable({ providedIn: 'root' })
export class PermissionGuard implements CanActivate {
  private readonly access = inject(AccessList);
  private readonly roles = inject(RoleProvider);

  canActivate({ data }: ActivatedRouteSnapshot): boolean {
    const { permission, resource } = data;
    return (
      typeof permission === 'string' &&
      typeof resource === 'string' &&
      this.access.can(this.roles.roleName, permission, resource)
    );
  }
}
