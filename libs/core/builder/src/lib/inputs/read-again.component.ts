import { Component, computed, inject, input, output } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { whyFailed } from '@qov/core/data';

/** Says that something could not be read or done, and offers what helps: another try, or a new sign-in. */
@Component({
  selector: 'qov-read-again',
  imports: [RouterLink],
  template: `
    <p class="alert alert-danger" role="alert">
      @if (why().isSignedOut) {
        Sua sessão terminou.&ngsp;
        <a class="btn btn-link" routerLink="/auth/login" [queryParams]="{ redirect: router.url }">
          Entrar novamente
        </a>
      } @else {
        <ng-content>Não foi possível carregar as opções.</ng-content>&ngsp;
        @if (why().isForbidden) {
          Seu usuário não tem permissão para isso.
        } @else {
          <button type="button" class="btn btn-link" (click)="again.emit()">Tentar de novo</button>
        }
      }
    </p>
  `,
})
export class ReadAgainComponent {
  readonly failure = input<unknown>();
  readonly again = output<void>();

  protected readonly router = inject(Router);
  protected readonly why = computed(() => whyFailed(this.failure()));
}
