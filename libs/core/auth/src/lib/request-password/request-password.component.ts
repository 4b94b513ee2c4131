import { Component, inject } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { AuthBlockComponent } from '../auth-block/auth-block.component';
import { AUTH_OPTIONS } from '../auth-options';
import { BaseRequestPasswordComponent } from '../components/abstracts/base-request-password.component';
import { FormFrameComponent } from '../form/form-frame.component';
import { FormState } from '../form/form-state';
import { fieldMaker } from '../form/text-field';
import { RequestedMail } from './requested-mail';

/** Sends staff who have forgotten their password a code for a new one. */
@Component({
  selector: 'qov-request-password',
  imports: [AuthBlockComponent, FormFrameComponent, RouterLink],
  template: `
    <qov-auth-block>
      <h1>Forgot Password</h1>
      <p>Enter your email address and we’ll send a link to reset your password</p>
      <qov-form-frame
        button="Request password"
        [form]="form"
        [fields]="[email]"
        [state]="state"
        [headed]="false"
        (send)="submit()"
      />
      @if (state.messages().length) {
        <p class="after">Do you have the code? <a routerLink="../reset-password">Reset password</a></p>
      }
      <p class="after">
        Did you remember the password? <a routerLink="../login"><b>Sign In</b></a>
      </p>
    </qov-auth-block>
  `,
})
export class RequestPasswordComponent extends BaseRequestPasswordComponent {
  private readonly mail = inject(RequestedMail);

  protected readonly state = new FormState(inject(AUTH_OPTIONS).forms.requestPassword.showMessages);
  protected readonly email = fieldMaker().email({
    name: 'email',
    label: 'Enter your email address',
    placeholder: 'Email address',
  });
  protected readonly form = new FormGroup({ email: this.email.control });

  protected async submit(): Promise<void> {
    const { email } = this.form.getRawValue();
    if (await this.state.send(this.requestPass({ email }))) this.mail.address = email;
  }
}
