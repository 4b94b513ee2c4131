import { inject, Injectable } from '@angular/core';
import { Router, type ActivatedRouteSnapshot, type RouterStateSnapshot } from '@angular/router';
import { tap, type Observable } from 'rxjs';
import { AuthService } from './auth/auth.service';

/** Lets signed-in users pass and sends all others to sign in first. This app doesn't use it. */
@Injectable({ providedIn: 'root' })
export class AuthGuard {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);

  canActivate(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Observable<boolean> {
    return this.auth.isAuthenticated().pipe(
      tap((signedIn) => {
        if (!signedIn) void this.router.navigate(['auth/login'], { queryParams: { redirect: url } });
      }),
    );
  }
}
