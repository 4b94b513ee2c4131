import { inject } from '@angular/core';
import { Router, type CanActivateFn } from '@angular/router';
import { TokenStorage } from '@qov/core/services';

/** For pages that show what is a customer's own: a visitor signs in first, and comes back. */
export const signedIn: CanActivateFn = (_route, { url: redirect }) =>
  inject(TokenStorage).get().isValid() ||
  inject(Router).createUrlTree(['/auth/sign-in'], { queryParams: { redirect } });
