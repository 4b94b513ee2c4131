/*
 * Leads a new customer through four steps: the kind of account, its holder, the login and the
 * address. The choice of the kind sets the rules for the taxpayer number and opens the second
 * step; a resumed draft skips that choice if it was made before. Each submit waits for the
 * server's checks, then either shows problems or asks for the account. If that fails, the customer
 * reads the reason while the number and the e-mail address are checked anew.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { BaseSignUpComponent } from '@qov/core/auth';
import { whyFailed } from '@qov/core/data';
import { AnalyticsService, LoginStrategy, QOVConfig } from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { firstValueFrom } from 'rxjs';
import { NewPasswordComponent } from '../../../components/new-password/new-password.component';
import { Dialogs, EnterLeadsOnDirective, Failures, oneAtATime } from '../../../kit';
import type { SocialRequest } from '../sign-social-network/social-sign-in.service';
import { AccountCheck } from './account-check';
import { AccountExistsComponent } from './account-exists.component';
import { AddressStepComponent } from './address-step.component';
import { Draft } from './draft';
import { HolderFieldsComponent } from './holder-fields.component';
import { accountOf } from './new-account';
import {
  checkAs,
  NUMBER_RULES,
  registrationForm,
  touchFilled,
  UNKNOWN,
  type AccountKind,
} from './sign-up-form';
import { StepComponent } from './step.component';
import { ADDRESS, HOLDER, LOGIN, Steps } from './steps';

/** Gives a new customer an account, step by step. */
@Component({
  selector: 'qov-registration',
  imports: [
    AccountExistsComponent,
    AddressStepComponent,
    CoreSharedLogoLinkDirective,
    EnterLeadsOnDirective,
    HolderFieldsComponent,
    IonButton,
    IonContent,
    IonInput,
    IonRouterLink,
    NewPasswordComponent,
    ReactiveFormsModule,
    RouterLink,
    StepComponent,
  ],
  templateUrl: './registration.component.html',
  styleUrls: ['./step.component.css', './registration.component.css'],
})
export class RegistrationComponent extends BaseSignUpComponent {
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly accounts = new AccountCheck();

  private readonly settings = inject(QOVConfig).storeSettings;
  /** Whether companies may have accounts here: customers then choose the kind of account. */
  protected readonly allowPJ = computed(() => {
    // Companies count as allowed until the settings arrive, so the choice may disappear once they
    // do.
    const settings = this.settings();
    return !settings || Boolean(settings.company_registration);
  });
  protected readonly form = registrationForm(this.accounts.isFree);
  /**
   * The empty list stands for the first step, which has no fields to check, only the choice of the
   * kind. Steps count from 1, so the holder's fields are step 2.
   */
  protected readonly steps = new Steps(this.form, [[], HOLDER, LOGIN, ADDRESS]);
  private readonly events = toSignal(this.form.events);

  constructor() {
    super();
    // Comes first, because the lines below read the kind that the draft may have restored. No
    // field holds the draft: its subscription to the form keeps it at work.
    new Draft(this.form).resume();
    checkAs(this.form.controls.kind.value, this.form);
    touchFilled(this.form);
    // The kind has a value even before the customer chooses, so only the dirty mark tells a choice
    // from the default. The draft stores the mark and sets it again.
    if (this.form.controls.kind.dirty) this.steps.goBackToGap();
    else this.steps.show(1);
  }

  protected startSignUp(kind: AccountKind): void {
    const { kind: chosen, username } = this.form.controls;
    // Setting a value in code doesn't mark a control as dirty. The mark comes before the value,
    // whose change makes the draft write down which fields are dirty.
    chosen.markAsDirty();
    chosen.setValue(kind);
    checkAs(kind, this.form);
    // A number that was typed for the other kind of account must no longer count as valid.
    username.setValidators(NUMBER_RULES[kind]);
    // New validators don't run by themselves: without this, the result of the old ones would stand
    // until the next change.
    username.updateValueAndValidity();
    this.steps.show(2);
  }

  protected isEmailTaken(): boolean {
    // Redraws the message when the server's answer to the async validator arrives.
    this.events();
    const { email } = this.form.controls;
    return email.touched && email.hasError('uniqueEmailUsername');
  }

  /**
   * Empty for an address that is merely taken, which `isEmailTaken` reports. The two don't meet,
   * since Angular asks async validators only after the others have passed.
   */
  protected emailProblem(): string {
    const { email } = this.form.controls;
    if (email.hasError('required')) return 'Preencher o Email';
    return email.hasError('email') ? 'Email inválido' : '';
  }

  protected readonly onSubmit = oneAtATime(async () => {
    // Until the server has answered, a taken number or address is not yet an error that the next
    // line could find.
    await this.accounts.finish(this.form);
    if (!this.steps.showProblems()) await this.doRegister();
  });

  private async doRegister(): Promise<void> {
    // The username now consists of digits only, the form in which `addOwn` needs it below.
    const account = accountOf(this.form.getRawValue());
    const { username, full_name: name, email } = account;
    // A failed sign-up is read from `success`. There is no `catch` here, so a rejected promise
    // would end the submit without an explanation.
    const { success, response, errors } = await this.dialogs.during('Cadastrando', () =>
      this.signUp(account),
    );
    if (success) {
      this.analytics.pixelEvent('CompleteRegistration', { name, email });
      this.analytics.firebaseEvent('sign_up', { method: 'email/cpf' });
      return;
    }
    // The two answers serve different ends: `isRefused` decides whether the names count as the
    // customer's own, `leavesDoubt` whether the server's texts are shown. An empty list of errors
    // joins to an empty text and falls back to `UNKNOWN` as well.
    const { isRefused, leavesDoubt } = whyFailed(response);
    // The account may exist although its answer was lost. Its number and address must then pass
    // the check, or the customer could not submit again.
    if (!isRefused) this.accounts.addOwn(username, email);
    // The texts of internal server errors are not meant for customers.
    const reason = (!leavesDoubt && errors.join('\n')) || UNKNOWN;
    // No `await`: the customer can try again as soon as the alert closes.
    void this.explain(this.failures.reason(response, reason));
  }

  private async explain(reason: string): Promise<void> {
    // Both start at once, so the new check may be over by the time the message is closed. The
    // problems wait for both.
    await Promise.all([this.dialogs.tell('', reason), this.accounts.repeat(this.form)]);
    this.steps.showProblems();
  }

  // This app doesn't use the members below.

  private readonly networks = inject(LoginStrategy);

  /** Signs in with the request that a social network's button has made. */
  protected async onAuthenticate(request: SocialRequest): Promise<void> {
    // The result is handled inside the callback, so the dialog's task also covers what follows the
    // network's answer. `firstValueFrom` takes the first result and rejects if there is none.
    await this.dialogs.during('Cadastrando', async () =>
      this.onAuthenticateResult(await firstValueFrom(this.networks.authenticate(request))),
    );
  }
}
