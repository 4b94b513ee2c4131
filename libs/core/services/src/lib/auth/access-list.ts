import { inject, Injectable, InjectionToken } from '@angular/core';
import { map, type Observable } from 'rxjs';

/** The rights of a role: resources by permission. */
export type Abilities = Readonly<Record<string, readonly string[]>>;

/** Tells the role of the current user. */
export interface RoleSource {
  getRole(): Observable<string>;
}

export const ROLE_SOURCE = new InjectionToken<RoleSource>('ROLE_SOURCE');

/** Which role may do what. A role that nobody registered may do nothing. */
@Injectable({ providedIn: 'root' })
export class AccessList {
  private readonly roles = new Map<string, Abilities>([['guest', {}]]);

  /** Replaces what the role could do before. */
  register(role: string, abilities: Abilities): void {
    this.roles.set(role, abilities);
  }

  can(role: string, permission: string, resource: string): boolean {
    const abilities = this.roles.get(role) ?? {};
    return Object.hasOwn(abilities, permission) && abilities[permission]!.includes(resource);
  }
}

/** Asks the access list what the current user's role may do. This app doesn't use it. */
@Injectable({ providedIn: 'root' })
export class AccessChecker {
  private readonly list = inject(AccessList);
  private readonly source = inject(ROLE_SOURCE);

  isGranted(permission: string, resource: string): Observable<boolean> {
    return this.source.getRole().pipe(map((role) => this.list.can(role, permission, resource)));
  }
}
