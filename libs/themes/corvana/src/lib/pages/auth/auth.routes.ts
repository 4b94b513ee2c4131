import type { Routes } from '@angular/router';
import { soon } from '../placeholder/soon';

/** Signing in, up and out. */
export const AUTH_ROUTES: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'sign-in' },
  {
    path: 'sign-up',
    loadComponent: () => import('./sign-up/sign-up.page').then((file) => file.SignUpPage),
  },
  { path: 'sign-in', ...soon('Entrar') },
  { path: 'sign-out', ...soon('Sair') },
  { path: 'forget-password', ...soon('Esqueci a senha') },
  { path: 'reset-password', ...soon('Nova senha') },
  { path: 'login', redirectTo: 'sign-in' },
  { path: 'logout', redirectTo: 'sign-out' },
  { path: 'register', redirectTo: 'sign-up' },
  { path: 'already-signed-in', redirectTo: '/' },
];
