import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { BaseResetPasswordComponent } from '@qov/core/auth';
import { ValidatorToolsService } from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { UiPasswordToggleComponent } from '@qov/ui';
import { map } from 'rxjs';
import {
  Dialogs,
  EnterLeadsOnDirective,
  Failures,
  hasNoAnswer,
  oneAtATime,
  SIGN_IN_ANEW,
} from '../../../kit';
import { CHANGED, MAY_BE_CHANGED } from '../new-password';

/** This form leaves the rule to the server. */
const SHORTEST_PASSWORD = 6;

const text = () => new FormControl('', { nonNullable: true, validators: Validators.required });

/** Lets a customer who has forgotten his password choose a new one: the link in his mail has led him here. */
@Component({
  selector: 'qov-market-reset-password',
  imports: [
    CoreSharedLogoLinkDirective,
    EnterLeadsOnDirective,
    IonButton,
    IonContent,
    IonInput,
    IonRouterLink,
    ReactiveFormsModule,
    RouterLink,
    UiPasswordToggleComponent,
  ],
  templateUrl: './reset-password.page.html',
  styleUrl: '../new-password.css',
})
export class ResetPasswordPage extends BaseResetPasswordComponent {
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);

  protected readonly form = new FormGroup(
    { password: text(), confirmPassword: text() },
    inject(ValidatorToolsService).mustMatchValidator('password', 'confirmPassword'),
  );
  protected readonly isFilled = toSignal(this.form.statusChanges.pipe(map((status) => status === 'VALID')));
  private mayBeChanged = false;

  protected readonly onSubmit = oneAtATime(async () => {
    const { password } = this.form.getRawValue();
    const { success, response } = await this.dialogs.during('Enviado', () => this.resetPass(password));
    if (hasNoAnswer(response)) {
      this.mayBeChanged = true;
      return this.failures.tell(response, { header: 'Ops!' });
    }
    // The link may still be good.
    if (!success && password.length < SHORTEST_PASSWORD)
      return this.dialogs.tell('Ops!', 'Senha deve ter pelo menos 6 caracteres');
    const mayEnter = success || this.mayBeChanged;
    // The server has ended the sessions of the account, also that of this phone.
    void this.navigation.navigateRoot(mayEnter ? '/auth/sign-in' : '/auth/forget-password', {
      info: SIGN_IN_ANEW,
    });
    return mayEnter
      ? this.dialogs.tell(...(success ? CHANGED : MAY_BE_CHANGED))
      : this.dialogs.tell('Ops!', 'O link não é mais valido, por favor tente novamente');
  });
}
