import { inject, Injectable } from '@angular/core';
import { Router, type CanActivate } from '@angular/router';
import { AuthService } from '@qov/core/services';
import { map, type Observable } from 'rxjs';

/** Sends visitors to sign up before they check out. */
@Injectable({ providedIn: 'root' })
export class CheckoutGuard implements CanActivate {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);

  canActivate(): Observable<boolean> {
    return this.auth.isAuthenticated().pipe(
      map((isSignedIn) => {
        // Not returned as a redirect: the visitor must get there even if another guard refuses the checkout.
        if (!isSignedIn) {
          // An address that the browser has opened has its entry already, from which "back" would lead here again.
          const { replaceUrl } = this.router.currentNavigation()?.extras ?? {};
          void this.router.navigate(['/auth/sign-up'], { queryParams: { refresh: 1 }, replaceUrl });
        }
        return true;
      }),
    );
  }
}
