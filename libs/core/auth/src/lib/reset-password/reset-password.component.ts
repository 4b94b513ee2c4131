import { Component, computed, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import type { AuthResult } from '@qov/core/services';
import { catchError, map, of, switchMap, tap, timer, type Observable } from 'rxjs';
import { AuthBlockComponent } from '../auth-block/auth-block.component';
import { AUTH_OPTIONS } from '../auth-options';
import { BaseRequestPasswordComponent } from '../components/abstracts/base-request-password.component';
import { FormFrameComponent } from '../form/form-frame.component';
import { FormState } from '../form/form-state';
import { fieldMaker } from '../form/text-field';
import { RequestedMail } from '../request-password/requested-mail';

const CODE_LENGTH = 6;

const CHANGED = 'Your password has been changed.';

/** Gives staff a new password for the code that they were sent. */
@Component({
  selector: 'qov-reset-password',
  imports: [AuthBlockComponent, FormFrameComponent, RouterLink],
  templateUrl: './reset-password.component.html',
})
export class ResetPasswordComponent extends BaseRequestPasswordComponent {
  private readonly navigation = inject(NavController);
  private readonly destroyed = inject(DestroyRef);
  private readonly options = inject(AUTH_OPTIONS).forms.resetPassword;
  private readonly mail = inject(RequestedMail);
  private readonly make = fieldMaker();
  /** Whether the server has accepted a code: a later failure may then mean that the password was already changed. */
  private wasCodeAccepted = false;

  protected readonly state = new FormState(this.options.showMessages);

  private readonly email = this.make.email({ name: 'email', label: 'Email address' });
  private readonly code = this.make.text(
    'password',
    {
      name: 'pinCode',
      label: 'Code',
      autocomplete: 'one-time-code',
      autocapitalize: 'characters',
      problems: { required: 'Code is required!' },
    },
    Validators.minLength(CODE_LENGTH),
    Validators.maxLength(CODE_LENGTH),
  );
  private readonly password = this.make.password({
    name: 'password',
    label: 'New Password',
    autocomplete: 'new-password',
  });
  private readonly confirmation = this.make.text('password', {
    name: 'rePass',
    label: 'Confirm Password',
    type: 'password',
    autocomplete: 'new-password',
    problems: { required: 'Password confirmation is required!' },
    notice: () => this.mismatch(),
  });
  protected readonly fields = [this.code, this.password, this.confirmation];
  protected readonly form = new FormGroup({
    email: this.email.control,
    pinCode: this.code.control,
    password: this.password.control,
    confirmPassword: this.confirmation.control,
  });
  private readonly formEvents = toSignal(this.form.events);
  private readonly mismatch = computed(() => {
    this.formEvents();
    const { password, confirmPassword } = this.form.getRawValue();
    return password === confirmPassword ? undefined : 'Password does not match the confirm password.';
  });

  constructor() {
    super();
    // The address is known if the user comes from the screen that requests the code.
    if (this.mail.address) this.email.control.setValue(this.mail.address);
    else this.fields.unshift(this.email);
  }

  protected async submit(): Promise<void> {
    const { email, pinCode, password } = this.form.getRawValue();
    const result = await this.state.send(this.change(email, pinCode, password));
    if (!result?.redirect) return;
    // The next user of this browser may be somebody else.
    this.mail.address = '';
    this.form.reset();
    timer(this.options.redirectDelay)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe(() => void this.navigation.navigateRoot(result.redirect!));
  }

  private change(email: string, code: string, password: string): Observable<AuthResult> {
    return this.tokenFor({ email }, code).pipe(
      tap(() => (this.wasCodeAccepted = true)),
      switchMap((token) => this.resetPass(token ?? '', password)),
      catchError((failure: unknown) => of(refusal(failure))),
      switchMap((result) =>
        result.success || !this.wasCodeAccepted
          ? of(result)
          : this.unlessChanged(result, email, password).pipe(
              map((found) => (found.success ? { ...found, messages: [CHANGED] } : found)),
            ),
      ),
    );
  }
}

const refusal = (response: unknown): AuthResult => ({
  success: false,
  response,
  redirect: null,
  errors: whyFailed(response).details,
  messages: [],
});
