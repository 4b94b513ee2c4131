import { inject } from '@angular/core';
import { Router, type CanActivateFn, type Routes } from '@angular/router';
import { TokenStorage } from '@qov/core/services';
import type { SIGN_IN_ANEW } from '../../kit';

/** Customers who are signed in go to the start page, unless `SIGN_IN_ANEW` asks them to sign in again. */
const isNeeded: CanActivateFn = () => {
  const router = inject(Router);
  const { isSignInAnew } = (router.currentNavigation()?.extras.state ?? {}) as Partial<typeof SIGN_IN_ANEW>;
  return isSignInAnew || !inject(TokenStorage).get().isValid() || router.parseUrl('/');
};

/** The page needs the secret code of the link that the server has mailed. */
const hasCode: CanActivateFn = ({ queryParams }) => Boolean(queryParams.code) || inject(Router).parseUrl('/');

/** Signing in, up and out. */
export const AUTH_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'sign-in' },
  {
    path: 'sign-up',
    title: 'Criar conta',
    loadComponent: () => import('./sign-up/sign-up.page').then((file) => file.SignUpPage),
  },
  {
    path: 'sign-in',
    title: 'Entrar',
    canActivate: [isNeeded],
    loadComponent: () => import('./sign-in/sign-in.page').then((file) => file.SignInPage),
  },
  {
    path: 'sign-out',
    title: 'Sair',
    loadComponent: () => import('./sign-out/sign-out.page').then((file) => file.SignOutPage),
  },
  {
    path: 'forget-password',
    title: 'Esqueci minha senha',
    loadComponent: () =>
      import('./forget-password/forget-password.page').then((file) => file.ForgetPasswordPage),
  },
  {
    path: 'reset-password',
    title: 'Nova senha',
    canActivate: [hasCode],
    loadComponent: () =>
      import('./reset-password/reset-password.page').then((file) => file.ResetPasswordPage),
  },
  { path: 'login', redirectTo: 'sign-in' },
  { path: 'logout', redirectTo: 'sign-out' },
  { path: 'register', redirectTo: 'sign-up' },
  { path: 'already-signed-in', redirectTo: '/' },
];
