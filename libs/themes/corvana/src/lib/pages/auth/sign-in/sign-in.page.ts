/*
 * Collects an account name and a password, hands them to the inherited sign-in and reports the
 * outcome. `loginInput` decides which of the two name fields counts, both when the form is sent
 * and when a refusal is worded. Submitting copies the chosen name and the password into `user`,
 * then runs the inherited `signIn()` behind a progress dialog. A successful authentication result
 * must first get through the release of the guest cart before the base class handles it. A number
 * left in the history state by another page is filled in again on each signalled visit.
 */
import { Location } from '@angular/common';
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { BaseSignInComponent } from '@qov/core/auth';
import { whyFailed } from '@qov/core/data';
import {
  AnalyticsService,
  LoginStrategy,
  NumberToolsService,
  QOVConfig,
  type AuthResult,
} from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { ShoppingCartService } from '@qov/plugins/store';
import { UiPasswordToggleComponent } from '@qov/ui';
import { firstValueFrom, map } from 'rxjs';
import { Dialogs, EnterLeadsOnDirective, Failures, oneAtATime, pageVisits } from '../../../kit';
import { AccountNameComponent } from '../account-name.component';
import type { SocialRequest } from '../sign-social-network/social-sign-in.service';

/** Signs customers and staff in. */
@Component({
  selector: 'qov-market-signin',
  imports: [
    AccountNameComponent,
    CoreSharedLogoLinkDirective,
    EnterLeadsOnDirective,
    IonButton,
    IonContent,
    IonFooter,
    IonInput,
    IonRouterLink,
    ReactiveFormsModule,
    RouterLink,
    UiPasswordToggleComponent,
  ],
  templateUrl: './sign-in.page.html',
  styleUrl: './sign-in.page.css',
})
export class SignInPage extends BaseSignInComponent {
  private readonly numbers = inject(NumberToolsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly cart = inject(ShoppingCartService);
  private readonly location = inject(Location);

  protected readonly loginInput = signal<'username' | 'email'>('username');
  /**
   * May hold no settings, in which case `allowPJ` is false and the texts speak of a CPF only.
   */
  private readonly settings = inject(QOVConfig).storeSettings;
  /** Whether companies have accounts here, so that customers can sign in with a CNPJ. */
  protected readonly allowPJ = computed(() => Boolean(this.settings()?.company_registration));

  /**
   * Angular leaves disabled controls out of a group's validity. The empty e-mail field therefore
   * starts disabled, in step with `loginInput`, or the form could not become valid with a taxpayer
   * number.
   */
  protected readonly signInForm = new FormGroup({
    username_or_email: new FormControl('', { nonNullable: true, validators: Validators.required }),
    email: new FormControl(
      { value: '', disabled: true },
      { nonNullable: true, validators: [Validators.required, Validators.email] },
    ),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  /**
   * Undefined until the form first reports a status, since `statusChanges` does not emit on
   * subscription. Readers must treat that like false.
   */
  protected readonly isFilled = toSignal(
    this.signInForm.statusChanges.pipe(map((status) => status === 'VALID')),
  );

  constructor() {
    super();
    const visits = pageVisits();
    effect(() => {
      // Read only to make the effect run again when the signal changes. `untracked` keeps signals
      // read while filling in the number from triggering it too.
      visits();
      untracked(() => this.takeNumber());
    });
  }

  /** Fills in the taxpayer number that the sign-up page has passed on, because it has an account already. */
  private takeNumber(): void {
    const { username } = (this.location.getState() ?? {}) as { username?: string };
    if (!username) return;
    this.loginInput.set('username');
    this.signInForm.patchValue({ username_or_email: username });
  }

  protected readonly onSubmit = oneAtATime(async () => {
    // The raw value includes the disabled name field, which `value` would leave out.
    const { username_or_email, email, password } = this.signInForm.getRawValue();
    const byEmail = this.loginInput() === 'email';
    this.user = {
      username_or_email: byEmail ? email : this.numbers.getNumbersFromString(username_or_email),
      password,
      rememberMe: true,
    };
    const { success, response } = await this.dialogs.during('Entrando', () => this.signIn());
    if (success) this.analytics.firebaseEvent('login', { method: 'email/cpf' });
    // No `await`: the customer can try again as soon as the alert closes.
    else if (whyFailed(response).isRefused) void this.presentAlertSignInFailed();
    else void this.failures.tell(response, { header: 'Ops!' });
  });

  protected override async onAuthenticateResult(result: AuthResult): Promise<AuthResult> {
    try {
      // Runs before the base class sees the result. If the release fails, or completes without a
      // value, `{ success: true }` becomes `{ success: false, response: <the error> }` and the
      // base handling is skipped. Results that already failed go straight to the base class.
      if (result.success) await firstValueFrom(this.cart.releaseGuestCart());
    } catch (response) {
      return { ...result, success: false, response };
    }
    return super.onAuthenticateResult(result);
  }

  private async presentAlertSignInFailed(): Promise<void> {
    // With `allowPJ` true and a number entered, the header reads "CPF/CNPJ e senha inválidos!".
    const document = this.allowPJ() ? 'CPF/CNPJ' : 'CPF';
    await this.dialogs.tell(`${this.loginInput() === 'email' ? 'Email' : document} e senha inválidos!`, '');
  }

  // This app doesn't use the members below.

  private readonly networks = inject(LoginStrategy);

  /** Signs in with the request that a social network's button has made. */
  protected async onAuthenticate(request: SocialRequest): Promise<void> {
    await this.dialogs.during('Entrando', async () =>
      this.onAuthenticateResult(await firstValueFrom(this.networks.authenticate(request))),
    );
  }
}
