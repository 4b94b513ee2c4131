import { Location, NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators, type ValidatorFn } from '@angular/forms';
import { NavigationStart, Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { NavController } from '@ionic/angular/nav-controller';
import { BaseRequestPasswordComponent, type AccountName } from '@qov/core/auth';
import { whyFailed } from '@qov/core/data';
import { NumberToolsService, ValidatorToolsService } from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import { filter, firstValueFrom, of, switchMap } from 'rxjs';
import { NewPasswordComponent } from '../../../components/new-password/new-password.component';
import { Dialogs, EnterLeadsOnDirective, Failures, fieldFocus, oneAtATime, SIGN_IN_ANEW } from '../../../kit';
import { AccountNameComponent } from '../account-name.component';
import { CHANGED } from '../new-password';

/** The time for a mail to arrive before the customer may ask for another code. */
const COOLDOWN_MS = 20_000;

const CODE_LENGTH = 6;
const WRONG_CODE = 'Código Inválido';

/** The label of the button in each step. */
const LABELS = { 1: 'Redefinir Senha', 2: 'Validar Código', 3: 'Salvar nova senha' };

/** The account for which a code was sent, and the masked e-mail address that it went to. */
interface Awaited {
  loginInput: 'username' | 'email';
  name: string;
  hiddenMail: string;
}

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

/** Lets a customer who has forgotten their password set a new one, with a code that the server mails them. */
@Component({
  selector: 'qov-market-forget-password',
  imports: [
    AccountNameComponent,
    CoreSharedLogoLinkDirective,
    EnterLeadsOnDirective,
    IonButton,
    IonContent,
    IonInput,
    IonRouterLink,
    NewPasswordComponent,
    NgTemplateOutlet,
    ReactiveFormsModule,
    RouterLink,
  ],
  templateUrl: './forget-password.page.html',
  styleUrl: '../new-password.css',
})
export class ForgetPasswordPage extends BaseRequestPasswordComponent {
  private readonly numbers = inject(NumberToolsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly navigation = inject(NavController);
  private readonly location = inject(Location);
  /** Moves the focus to the first field of a new step, for keyboards and screen readers. */
  private readonly goToField = fieldFocus();

  /** Where the customer was going when they had to sign in. */
  readonly redirect = input<string>();

  protected readonly signInAnew = SIGN_IN_ANEW;
  protected readonly loginInput = signal<'username' | 'email'>('username');
  protected readonly currentStep = signal<1 | 2 | 3>(1);
  protected readonly btnLabel = computed(() => LABELS[this.currentStep()]);
  protected readonly canResend = signal(true);
  /** The server's answer to the right code. It allows one change of the password. */
  private token = '';

  protected readonly form = new FormGroup(
    {
      taxvat: text(Validators.required),
      email: new FormControl(
        { value: '', disabled: true },
        { nonNullable: true, validators: [Validators.required, Validators.email] },
      ),
      code: text(Validators.required, Validators.minLength(CODE_LENGTH)),
      newPassword: text(Validators.required, Validators.minLength(6)),
      confirmPassword: text(Validators.required),
    },
    inject(ValidatorToolsService).mustMatchValidator('newPassword', 'confirmPassword'),
  );
  private readonly formEvents = toSignal(this.form.events);
  protected readonly isBtnEnabled = computed(() => {
    this.formEvents();
    const { taxvat, email, code, newPassword, confirmPassword } = this.form.controls;
    const account = this.loginInput() === 'email' ? email : taxvat;
    const asked = { 1: [account], 2: [code], 3: [newPassword, confirmPassword] };
    return asked[this.currentStep()].every((field) => field.valid);
  });

  constructor() {
    super();
    const { code } = this.form.controls;
    code.valueChanges.pipe(takeUntilDestroyed()).subscribe((typed) => {
      // A code that was copied from the mail may have blanks around it.
      const meant = typed.replace(/\s/g, '').toUpperCase().slice(0, CODE_LENGTH);
      if (meant !== typed) code.setValue(meant);
    });
    // Phones may unload the page while the customer reads the mail with the code, and reload it afterwards.
    const { awaited } = (this.location.getState() ?? {}) as { awaited?: Awaited };
    if (awaited) this.goOnWith(awaited);
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart && event.navigationTrigger === 'imperative'),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.remember(undefined));
  }

  private goOnWith({ loginInput, name, hiddenMail }: Awaited): void {
    this.loginInput.set(loginInput);
    this.form.patchValue({ [loginInput === 'email' ? 'email' : 'taxvat']: name });
    this.hiddenMail.set(hiddenMail);
    this.currentStep.set(2);
  }

  /** Keeps the account for a reload, in this page's entry of the browser's history. Leaving by a link removes it. */
  private remember(awaited?: Awaited): void {
    const state = this.location.getState() as object;
    this.location.replaceState(this.location.path(true), '', { ...state, awaited });
  }

  protected get accountName(): string {
    const { taxvat, email } = this.form.getRawValue();
    return this.loginInput() === 'email' ? email : this.numbers.getNumbersFromString(taxvat);
  }

  private get account(): AccountName {
    return this.loginInput() === 'email' ? { email: this.accountName } : { username: this.accountName };
  }

  /** One request at a time: a second tap would mail another code, or use up one of the tries for a code. */
  private readonly act = oneAtATime((action: () => Promise<void>) => action());

  protected btnAction(): Promise<void> {
    const actions = { 1: () => this.sendCode(), 2: () => this.checkCode(), 3: () => this.changePass() };
    return this.act(actions[this.currentStep()]);
  }

  protected resend(): Promise<void> {
    return this.act(() => this.sendCode(true));
  }

  private async sendCode(stay = false): Promise<void> {
    const { success, response } = await this.dialogs.during('Enviado', () => this.requestPass(this.account));
    if (!success) {
      const reason = this.failures.reason(
        response,
        'Um erro inesperado aconteceu, por favor tente novamente',
      );
      return void this.dialogs.tell('Ops!', reason);
    }
    const { email } = (response as { body?: { data?: { email?: string } } }).body?.data ?? {};
    if (email) this.obfuscateEmail(email);
    this.startCooldownTimer();
    this.currentStep.set(2);
    this.remember({
      loginInput: this.loginInput(),
      name: this.accountName,
      hiddenMail: this.hiddenMail(),
    });
    const message = stay
      ? 'Código enviado novamente'
      : 'Se uma conta existir, enviaremos um email com um código para recuperação de senha.';
    void this.dialogs.tell('Enviado', message).then(() => this.goToField());
  }

  private async checkCode(): Promise<void> {
    const { code } = this.form.getRawValue();
    try {
      const token = await firstValueFrom(this.tokenFor(this.account, code));
      if (!token) return;
      this.token = token;
      this.currentStep.set(3);
      this.goToField();
    } catch (failure) {
      this.refuse(failure, this.failures.reason(failure, WRONG_CODE));
    }
  }

  private async changePass(): Promise<void> {
    const { newPassword } = this.form.getRawValue();
    const { success, response } = await this.dialogs.during('Enviado', () =>
      this.resetPass(this.token, newPassword).pipe(
        switchMap((result) =>
          result.success ? of(result) : this.unlessChanged(result, this.accountName, newPassword),
        ),
      ),
    );
    if (!success) return this.refuse(response);
    // The page may stay in memory after the customer has left, but the passwords must not.
    this.form.reset();
    this.currentStep.set(1);
    const redirect = this.redirect();
    void this.navigation.navigateRoot('/auth/sign-in', {
      queryParams: redirect ? { redirect } : {},
      state: SIGN_IN_ANEW,
      replaceUrl: true,
    });
    void this.dialogs.tell(...CHANGED);
  }

  /** Asks for a code again if the server refuses. Other failures, such as a lost connection, only get a message. */
  private refuse(failure: unknown, reason = WRONG_CODE): void {
    if (!whyFailed(failure).isRefused) return void this.failures.tell(failure, { header: 'Ops!' });
    const { code, newPassword, confirmPassword } = this.form.controls;
    for (const field of [code, newPassword, confirmPassword]) field.reset();
    this.currentStep.set(2);
    if (whyFailed(failure).is('code_expired')) this.canResend.set(true);
    else this.startCooldownTimer();
    void this.dialogs.tell('Ops!', reason).then(() => this.goToField());
  }

  private startCooldownTimer(): void {
    this.canResend.set(false);
    setTimeout(() => this.canResend.set(true), COOLDOWN_MS);
  }
}
