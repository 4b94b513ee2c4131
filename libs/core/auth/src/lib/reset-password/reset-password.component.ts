import { Component, computed, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { switchMap, timer } from 'rxjs';
import { AuthBlockComponent } from '../auth-block/auth-block.component';
import { AUTH_OPTIONS } from '../auth-options';
import { BaseRequestPasswordComponent } from '../components/abstracts/base-request-password.component';
import { fieldChecks, textControl } from '../form/checks';
import { FormFieldComponent } from '../form/form-field.component';
import { FormFrameComponent } from '../form/form-frame.component';
import { FormState } from '../form/form-state';
import { RequestedMail } from '../request-password/requested-mail';

const CODE_LENGTH = 6;

/** Gives staff a new password for the code that they were sent. */
@Component({
  selector: 'qov-reset-password',
  imports: [AuthBlockComponent, FormFieldComponent, FormFrameComponent, RouterLink],
  templateUrl: './reset-password.component.html',
})
export class ResetPasswordComponent extends BaseRequestPasswordComponent {
  private readonly navigation = inject(NavController);
  private readonly destroyed = inject(DestroyRef);
  private readonly options = inject(AUTH_OPTIONS).forms.resetPassword;

  protected readonly checks = fieldChecks();
  protected readonly state = new FormState(this.options.showMessages);
  /** Only whoever comes by himself is asked for it. */
  protected readonly knownMail = inject(RequestedMail).address;

  protected readonly form = new FormGroup({
    email: textControl(...(this.knownMail ? [] : this.checks.email)),
    pinCode: textControl(
      ...this.checks.needPassword,
      Validators.minLength(CODE_LENGTH),
      Validators.maxLength(CODE_LENGTH),
    ),
    password: textControl(...this.checks.password),
    confirmPassword: textControl(...this.checks.needPassword),
  });
  private readonly formEvents = toSignal(this.form.events);
  protected readonly mismatch = computed(() => {
    this.formEvents();
    const { password, confirmPassword } = this.form.getRawValue();
    return password === confirmPassword ? undefined : 'Password does not match the confirm password.';
  });

  protected async submit(): Promise<void> {
    const { email, pinCode, password } = this.form.getRawValue();
    const account = { email: this.knownMail || email };
    const result = await this.state.send(
      // Codes are written in capitals.
      this.tokenFor(account, pinCode.toUpperCase()).pipe(
        switchMap((token) => this.resetPass(token ?? '', password)),
      ),
    );
    if (!result?.redirect) return;
    this.form.reset();
    timer(this.options.redirectDelay)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => void this.navigation.navigateRoot(result.redirect!));
  }
}
