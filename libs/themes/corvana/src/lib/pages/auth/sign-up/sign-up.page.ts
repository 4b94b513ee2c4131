import { Component, computed, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule, type AsyncValidatorFn } from '@angular/forms';
import { NavigationStart, Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { NavController } from '@ionic/angular/nav-controller';
import { BaseSignUpComponent } from '@qov/core/auth';
import {
  AnalyticsService,
  AuthUserService,
  isPassing,
  isRefusal,
  LoginStrategy,
  NumberToolsService,
  PhoneApp,
  QOVConfig,
  ValidatorToolsService,
} from '@qov/core/services';
import { CoreSharedLogoLinkDirective } from '@qov/core/shared';
import type { UserModel } from '@qov/core/users';
import { UiFieldMessageComponent, UiMaskDirective, UiTaxvatInputComponent } from '@qov/ui';
import { filter, firstValueFrom, merge, of, switchMap } from 'rxjs';
import { AddressFieldsComponent } from '../../../components/address-fields/address-fields.component';
import { LoadingPageComponent } from '../../../components/loading-page/loading-page.component';
import { NewPasswordComponent } from '../../../components/new-password/new-password.component';
import { PersonalFieldsComponent } from '../../../components/personal-fields/personal-fields.component';
import { Dialogs, EnterLeadsOnDirective, Failures, fieldFocus, oneAtATime } from '../../../kit';
import type { SocialRequest } from '../sign-social-network/social-sign-in.service';
import { accountOf } from './new-account';
import { ProfileCompletion } from './profile-completion.service';
import {
  checkAs,
  problemIn,
  signUpForm,
  type AccountKind,
  type SignUpField,
  type SignUpForm,
} from './sign-up-form';

const UNKNOWN = 'Um erro desconhecido aconteceu por favor tente novamente';

/** Of those who answer to the phone's back button: before the pages, and after what lies over them. */
const BEFORE_PAGES = 1;

/** What the middle steps ask for. */
const ASKED: Record<number, SignUpField[]> = {
  2: ['name', 'company', 'full_company', 'username', 'phone', 'dob'],
  3: ['email', 'password', 'confirmPassword'],
};

/** These do not hold their step back; the end of the sign-up leads back to them. */
const LATER: SignUpField[] = ['company', 'full_company', 'dob'];

/** Gives new customers an account, step by step, and asks signed-in ones for what theirs lacks. */
@Component({
  selector: 'qov-market-sign-up',
  imports: [
    AddressFieldsComponent,
    CoreSharedLogoLinkDirective,
    EnterLeadsOnDirective,
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonInput,
    IonRouterLink,
    LoadingPageComponent,
    NewPasswordComponent,
    PersonalFieldsComponent,
    ReactiveFormsModule,
    RouterLink,
    UiFieldMessageComponent,
    UiMaskDirective,
    UiTaxvatInputComponent,
  ],
  providers: [ProfileCompletion],
  templateUrl: './sign-up.page.html',
  styleUrl: './sign-up.page.css',
})
export class SignUpPage extends BaseSignUpComponent {
  private readonly users = inject(AuthUserService);
  private readonly completion = inject(ProfileCompletion);
  private readonly checks = inject(ValidatorToolsService);
  private readonly numbers = inject(NumberToolsService);
  private readonly analytics = inject(AnalyticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly networks = inject(LoginStrategy);
  private readonly navigation = inject(NavController);
  private readonly goToField = fieldFocus();
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Whether companies may have accounts here. */
  protected readonly allowPJ = signal(true);
  protected readonly tosUrl = signal('#');
  protected readonly typeOfPerson = signal<AccountKind>('individual');

  /** Who completes his profile; null for whoever is new. */
  protected readonly userAuthenticated = signal<UserModel | null>(null);
  /** None until it is known who is here. */
  protected readonly signUpForm = signal<SignUpForm | undefined>(undefined);
  protected readonly currentStep = signal(1);
  protected readonly lastStep = computed(() => this.currentStep() === (this.userAuthenticated() ? 3 : 4));

  /** Where the step comes from: 1 from the right, -1 from the left. */
  protected readonly side = signal(0);

  /** Comes with every change of a field and of what is wrong with it. */
  private readonly news = toSignal(
    toObservable(this.signUpForm).pipe(
      switchMap((form) => merge(...Object.values(form?.controls ?? {}).map(({ events }) => events))),
    ),
  );

  protected readonly canGoNext = computed(() => {
    this.news();
    const fields = this.signUpForm()!.controls;
    const asked = this.lastStep() ? (['tos'] as const) : ASKED[this.currentStep()]!;
    return !asked.some((name) => !LATER.includes(name) && fields[name].invalid);
  });

  protected readonly canGoPrev = computed(() => this.currentStep() > (this.userAuthenticated() ? 2 : 1));

  /** Names that the server may know because they are this customer's. */
  private own: string[] = [];
  private readonly isFree: AsyncValidatorFn = (field) => {
    const typed = String(field.value);
    const isOwn = this.own.includes(typed) || this.own.includes(this.numbers.getNumbersFromString(typed));
    return isOwn ? of(null) : this.isUnique(field);
  };
  private readonly isUnique = this.checks.uniqueEmailUsername();

  constructor() {
    super();
    void inject(QOVConfig)
      .getCoreConfig('store_manager_config')
      .then(({ company_registration, privacy_police_url }) => {
        this.allowPJ.set(Boolean(company_registration));
        this.tosUrl.set(privacy_police_url || '#');
      });
    this.start();
    inject(Router)
      .events.pipe(filter(isNewStart), takeUntilDestroyed())
      .subscribe(() => this.start());
    const backButton = inject(PhoneApp).onBackButton(BEFORE_PAGES, (leaveIt) => this.goBack(leaveIt));
    inject(DestroyRef).onDestroy(() => backButton.unsubscribe());
  }

  private start(): void {
    this.users.settledUser.subscribe((user) => {
      this.userAuthenticated.set(user);
      this.own = user ? [user.username] : [];
      this.signUpForm.set(signUpForm(this.checks, this.isFree, user));
      this.typeOfPerson.set('individual');
      this.currentStep.set(user ? 2 : 1);
    });
  }

  protected startSignUp(kind: AccountKind): void {
    this.typeOfPerson.set(kind);
    checkAs(kind, this.signUpForm()!);
    this.show(2);
  }

  protected next(): void {
    if (!this.canGoNext()) return;
    if (this.lastStep()) void this.onSubmit(this.signUpForm()!);
    else this.show(this.currentStep() + 1);
  }

  protected previous(): void {
    // A second tap may come before the button is gone.
    if (this.canGoPrev()) this.show(this.currentStep() - 1);
  }

  /** One step at a time, since what was typed is lost with the page. */
  private goBack(leaveIt: () => void): void {
    const isCovered = this.page.matches('.ion-page-hidden');
    if (isCovered || !this.canGoPrev()) leaveIt();
    else this.previous();
  }

  private show(step: number, field?: string): void {
    this.side.set(Math.sign(step - this.currentStep()));
    this.currentStep.set(step);
    this.goToField(field);
  }

  protected problem(name: SignUpField): string {
    this.news();
    return problemIn(this.signUpForm()!, name);
  }

  protected isTaken(name: 'username' | 'email'): boolean {
    this.news();
    return this.signUpForm()!.controls[name].hasError('uniqueEmailUsername');
  }

  private readonly onSubmit = oneAtATime(async (form: SignUpForm) => {
    const user = this.userAuthenticated();
    if (Object.values(form.controls).some(({ invalid }) => invalid)) this.showProblems(form);
    else await (user ? this.completeProfile(user, form) : this.doRegister(form));
  });

  private showProblems(form: SignUpForm): void {
    form.markAllAsTouched();
    const isWrong = (step: number) => ASKED[step]!.some((name) => form.controls[name].invalid);
    this.show([2, 3].find(isWrong) ?? this.currentStep(), 'ion-input.ng-invalid');
  }

  private async doRegister(form: SignUpForm): Promise<void> {
    const account = accountOf(form.getRawValue(), this.typeOfPerson());
    const { full_name: name, email } = account;
    const { success, response, errors } = await this.dialogs.during('Cadastrando', () =>
      this.signUp(account),
    );
    if (success) {
      this.analytics.pixelEvent('CompleteRegistration', { name, email });
      this.analytics.firebaseEvent('sign_up', { method: 'email/cpf' });
      return;
    }
    // The account may be there all the same.
    if (!isRefusal(response)) this.own = [account.username, email];
    // What breaks inside the server is not meant for customers.
    const reason = (!isPassing(response) && errors.join('\n')) || UNKNOWN;
    // The next try need not wait until the alert is gone.
    void this.dialogs.tell('', this.failures.reason(response, reason));
  }

  private async completeProfile(user: UserModel, form: SignUpForm): Promise<void> {
    const values = form.getRawValue();
    try {
      await this.dialogs.during('Cadastrando', () => this.completion.complete(user, values));
    } catch (failure) {
      if (!isRefusal(failure)) this.own.push(this.numbers.getNumbersFromString(values.username));
      void this.failures.tell(failure, { header: 'Ops!', otherwise: UNKNOWN });
      return;
    }
    await this.navigation.navigateRoot('/', { animationDirection: 'forward' });
  }

  /** Takes what the buttons of the social networks bring. */
  protected async onAuthenticate(request: SocialRequest): Promise<void> {
    await this.dialogs.during('Cadastrando', async () =>
      this.onAuthenticateResult(await firstValueFrom(this.networks.authenticate(request))),
    );
  }
}

/** Guards lead here anew when they find something missing. Whoever comes back by himself goes on where he was. */
const isNewStart = (event: unknown) =>
  event instanceof NavigationStart &&
  event.navigationTrigger === 'imperative' &&
  /^\/auth\/sign-up\?.*\brefresh=/.test(event.url);
