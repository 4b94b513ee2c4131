import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate } from '@angular/router';
import { map, of, switchMap, type Observable } from 'rxjs';
import { AuthService } from '../auth';
import { AuthUserService } from '../auth-user.service';

/**
 * Opens admin routes to staff and superusers, and sends visitors who are not signed in to the login page.
 * This app doesn't use it.
 */
@Injectable({ providedIn: 'root' })
export class AuthGuardAdmin implements CanActivate {
  private readonly auth = inject(AuthService);
  private readonly users = inject(AuthUserService);
  private readonly router = inject(Router);

  canActivate(): Observable<boolean> {
    return this.auth.isAuthenticated().pipe(
      switchMap((signedIn) => {
        if (signedIn)
          return this.users.userChanges.pipe(map((user) => !!(user?.is_superuser || user?.is_staff)));
        void this.router.navigateByUrl('/auth/login');
        return of(false);
      }),
    );
  }
}
