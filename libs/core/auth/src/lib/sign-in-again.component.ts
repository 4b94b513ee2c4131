import { Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { ErrorResponse } from '@qov/core/data';

/** Whether the server has refused a request because nobody is signed in any more. */
export const needsSignIn = (failure: unknown) => failure instanceof ErrorResponse && failure.status === 401;

/** Tells staff that their sign-in has ended, and leads them to a new one and back. */
@Component({
  selector: 'qov-sign-in-again',
  imports: [RouterLink],
  template: `
    <p class="alert alert-danger" role="alert">
      Sua sessão terminou.&ngsp;
      <a class="btn btn-link" routerLink="/auth/login" [queryParams]="{ redirect }">Entrar novamente</a>
    </p>
  `,
})
export class SignInAgainComponent {
  protected readonly redirect = inject(Router).url;
}
