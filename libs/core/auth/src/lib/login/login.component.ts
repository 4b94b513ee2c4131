import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import type { AuthResult } from '@qov/core/services';
import { AuthBlockComponent } from '../auth-block/auth-block.component';
import { AUTH_OPTIONS } from '../auth-options';
import { BaseSignInComponent } from '../components/abstracts/base-sign-in.component';
import { FormFrameComponent } from '../form/form-frame.component';
import { FormState } from '../form/form-state';
import { fieldMaker } from '../form/text-field';

/** Signs staff in to the back office. */
@Component({
  selector: 'qov-login',
  imports: [AuthBlockComponent, FormFrameComponent, ReactiveFormsModule, RouterLink],
  templateUrl: './login.component.html',
})
export class LoginComponent extends BaseSignInComponent {
  protected readonly options = inject(AUTH_OPTIONS).forms.login;
  protected readonly state = new FormState(this.options.showMessages);
  /** True while the screen waits to open the next page. */
  protected readonly isLeaving = signal(false);

  private readonly make = fieldMaker();
  protected readonly name = this.make.text('email', {
    name: 'email',
    label: 'Username or Email',
    problems: { required: 'Username or Email is required!' },
  });
  protected readonly password = this.make.password({ name: 'password', label: 'Password' });
  protected readonly form = new FormGroup({
    username_or_email: this.name.control,
    password: this.password.control,
    rememberMe: new FormControl(false, { nonNullable: true }),
  });

  protected async submit(): Promise<void> {
    if (this.isLeaving()) return;
    this.user = this.form.getRawValue();
    const result = await this.state.send(this.authenticate());
    if (result) await this.onAuthenticateResult(result);
  }

  protected override async onAuthenticateResult(result: AuthResult): Promise<AuthResult> {
    this.admission.keep(result.token!);
    // Without a redirect, a second factor is still missing.
    if (!result.redirect) return result;
    this.isLeaving.set(true);
    await new Promise((resolve) => setTimeout(resolve, this.options.redirectDelay));
    return super.onAuthenticateResult(result);
  }
}
