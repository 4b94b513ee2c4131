import { Directive, inject, input } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthService, type AuthResult } from '@qov/core/services';
import { filter, takeUntil, tap, timer, type Observable } from 'rxjs';
import { AUTH_OPTIONS } from '../../auth-options';
import { userDocument } from '../../user-document';

/** Sets a customer's new password with the code in a link that the server has sent. */
@Directive()
export abstract class BaseResetPasswordComponent {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly strategy = inject(AUTH_OPTIONS).forms.resetPassword.strategy;
  protected readonly navigation = inject(NavController);
  protected readonly redirectDelay = 2000;

  /** The secret code in the link. */
  readonly code = input.required<string>();

  /** Opens the next page some time after a success, unless another navigation starts before. */
  protected resetPass(password: string): Observable<AuthResult> {
    const reset = userDocument({ token: this.code(), password });
    return this.auth
      .resetPassword(this.strategy, reset)
      .pipe(tap(({ redirect }) => redirect && this.redirectLater(redirect)));
  }

  private redirectLater(path: string): void {
    const left = this.router.events.pipe(filter((event) => event instanceof NavigationStart));
    timer(this.redirectDelay)
      .pipe(takeUntil(left))
      .subscribe(() => void this.navigation.navigateRoot(path));
  }
}
