import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { BaseResetPasswordComponent } from '@qov/core/auth';
import { whyFailed } from '@qov/core/data';
import { ValidatorToolsService } from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { map } from 'rxjs';
import { NewPasswordComponent } from '../../../components/new-password/new-password.component';
import { Dialogs, EnterLeadsOnDirective, Failures, oneAtATime, SIGN_IN_ANEW } from '../../../kit';
import { CHANGED, MAY_BE_CHANGED } from '../new-password';

/** Checked by the server alone. The form only uses it to explain a refusal. */
const SHORTEST_PASSWORD = 6;

const text = () => new FormControl('', { nonNullable: true, validators: Validators.required });

/** Lets a customer who has forgotten their password set a new one. A link in the server's mail opens this page. */
@Component({
  selector: 'qov-market-reset-password',
  imports: [
    CoreSharedLogoLinkDirective,
    EnterLeadsOnDirective,
    IonButton,
    IonContent,
    IonRouterLink,
    NewPasswordComponent,
    ReactiveFormsModule,
    RouterLink,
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
    if (success) return this.leave('/auth/sign-in', ...CHANGED);
    if (!whyFailed(response).isRefused) {
      this.mayBeChanged = true;
      return void this.failures.tell(response, { header: 'Ops!' });
    }
    // A password that is too short may be the reason, and then the link still works.
    if (password.length < SHORTEST_PASSWORD)
      return void this.dialogs.tell('Ops!', 'Senha deve ter pelo menos 6 caracteres');
    if (this.mayBeChanged) return this.leave('/auth/sign-in', ...MAY_BE_CHANGED);
    this.leave('/auth/forget-password', 'Ops!', 'O link não é mais válido, por favor tente novamente');
  });

  private leave(path: string, header: string, message: string): void {
    // The server has ended the sessions of the account, also that of this phone.
    void this.navigation.navigateRoot(path, { state: SIGN_IN_ANEW, replaceUrl: true });
    void this.dialogs.tell(header, message);
  }
}
