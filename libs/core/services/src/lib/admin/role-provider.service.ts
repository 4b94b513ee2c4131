import { inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PermissionModel } from '@qov/core/users';
import { catchError, EMPTY, map, of, Subject, switchMap, tap, type Observable } from 'rxjs';
import { AccessList, TokenStorage, type Abilities, type RoleSource } from '../auth';
import { BrevaneDataStore } from '../data-store/brevane-data-store';

/** Turns the signed-in user's permissions into the one role in the access list. */
@Injectable({ providedIn: 'root' })
export class RoleProvider implements RoleSource {
  private readonly store = inject(BrevaneDataStore);
  private readonly access = inject(AccessList);
  private readonly parsedPermissions = new Subject<Abilities>();

  readonly roleName = 'userRole';
  userPermissions: PermissionModel[] = [];
  /** Emits what the role may do when a user's permissions have loaded, not when they are dropped. */
  readonly parsedPermissionsEmitter = this.parsedPermissions.asObservable();

  constructor() {
    inject(TokenStorage)
      .changes.pipe(
        // The next user must not get the permissions of the previous one.
        tap(() => this.forgetPermissions()),
        switchMap((token) => (token.isValid() ? this.loadAbilities() : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe((abilities) => {
        this.access.register(this.roleName, abilities);
        this.parsedPermissions.next(abilities);
      });
  }

  /** The permissions of the signed-in user. */
  getUserPermissions(): Observable<PermissionModel[]> {
    return this.store
      .findAll(PermissionModel, { include: 'content_type' }, null, '/api/userpermissions')
      .pipe(map((result) => result.getModels()));
  }

  /** The codenames of the user's permissions by the application that they belong to. */
  async definePermissionRole(): Promise<Abilities> {
    const abilities: Record<string, string[]> = {};
    for (const { content_type, codename } of this.userPermissions) {
      if (content_type) (abilities[content_type.app_label] ??= []).push(codename);
    }
    return abilities;
  }

  private loadAbilities(): Observable<Abilities> {
    return this.getUserPermissions().pipe(
      tap((permissions) => (this.userPermissions = permissions)),
      switchMap(() => this.definePermissionRole()),
      catchError(() => EMPTY),
    );
  }

  private forgetPermissions(): void {
    this.userPermissions = [];
    this.access.register(this.roleName, {});
  }

  // This app doesn't use the members below.

  getRole(): Observable<string> {
    return of(this.roleName);
  }
}
