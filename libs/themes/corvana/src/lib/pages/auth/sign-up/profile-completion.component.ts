/*
 * Leads a signed-in customer through two steps, holder and address, and saves the result to their
 * existing account. The form starts with what the account knows, then takes over what a kept draft
 * holds. Each submit waits for the server's check of the number before it looks for problems, and
 * saves only if there are none. After a save the customer moves on to the start page; after a
 * failure the form stays, is checked again and shows what is wrong.
 */
import { Component, computed, effect, inject, input, type OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import { PhoneApp } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { Dialogs, EnterLeadsOnDirective, Failures, oneAtATime } from '../../../kit';
import { AccountCheck } from './account-check';
import { AddressStepComponent } from './address-step.component';
import { Draft } from './draft';
import { HolderFieldsComponent } from './holder-fields.component';
import { knownOf } from './new-account';
import { ProfileCompletion } from './profile-completion.service';
import { checkAs, completionForm, digitsOf, kindOf, touchFilled, UNKNOWN } from './sign-up-form';
import { StepComponent } from './step.component';
import { ADDRESS, HOLDER, Steps } from './steps';

/** Asks a customer who is signed in for what their account lacks. */
@Component({
  selector: 'qov-profile-completion',
  imports: [
    AddressStepComponent,
    EnterLeadsOnDirective,
    HolderFieldsComponent,
    IonButton,
    IonRouterLink,
    ReactiveFormsModule,
    RouterLink,
    StepComponent,
  ],
  providers: [ProfileCompletion],
  template: `
    @for (step of [steps.current()]; track step) {
      <form enterLeadsOn [formGroup]="form" [qovStep]="steps" (done)="onSubmit()">
        <ion-button class="exit" fill="clear" routerLink="/auth/sign-out" routerDirection="root">
          Sair
        </ion-button>
        @if (steps.isLast()) {
          <qov-address-step />
        } @else {
          <h1>Preencha as informações para completar o seu cadastro</h1>
          <qov-holder-fields startsWithNumber [kind]="kind()" [redirect]="redirect()" />
        }
      </form>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    /* Stands in the free space at the top of the page. */
    .exit {
      align-self: flex-end;
      margin: -44px calc(-1 * var(--qov-space-4)) 0 0;
    }
  `,
})
export class ProfileCompletionComponent implements OnInit {
  private readonly completion = inject(ProfileCompletion);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly navigation = inject(NavController);
  private readonly phone = inject(PhoneApp);
  /**
   * Comes before the form, which takes its validator from here, and is made in a field because it
   * injects its services.
   */
  private readonly accounts = new AccountCheck();

  readonly user = input.required<UserModel>();
  /** Where the customer was going when they had to sign up. */
  readonly redirect = input<string>();

  protected readonly form = completionForm(this.accounts.isFree);
  protected readonly steps = new Steps(
    this.form,
    [HOLDER, ADDRESS],
    // The page below is the shop, which sends customers back here until their account is complete.
    () => void this.phone.exit(),
  );
  private readonly draft = new Draft(this.form);
  /**
   * Turns the form's events into a signal, since a control's value is none and would not make
   * `kind` compute again.
   */
  private readonly events = toSignal(this.form.events);
  /** Person or company, by the CPF or CNPJ that the customer types: a guest account has none yet. */
  protected readonly kind = computed(() => {
    // Read only to depend on it; the value itself doesn't matter.
    this.events();
    return kindOf(this.form.controls.username.value);
  });

  constructor() {
    // Runs again only when the kind changes, not at each key: `kind` passes on no event that
    // leaves its result the same.
    effect(() => checkAs(this.kind(), this.form));
  }

  ngOnInit(): void {
    // Must come before the values are filled in, which starts the validation: the customer's own
    // number would otherwise count as taken.
    this.accounts.addOwn(this.user().username);
    this.form.patchValue(knownOf(this.user()));
    // After the account's values, so that what the customer typed wins over them. From here on the
    // draft also records each change.
    this.draft.resume();
    touchFilled(this.form);
    this.steps.goBackToGap();
  }

  protected readonly onSubmit = oneAtATime(async () => {
    // A form whose validators still wait for the server is neither valid nor invalid, so problems
    // can't be judged before this ends.
    await this.accounts.finish(this.form);
    if (!this.steps.showProblems()) await this.complete();
  });

  private async complete(): Promise<void> {
    // Unlike `value`, this includes controls that are disabled.
    const values = this.form.getRawValue();
    try {
      await this.dialogs.during('Cadastrando', () => this.completion.complete(this.user(), values));
    } catch (failure) {
      // Without a clear refusal, the number may already be saved in this account, and the next
      // check would call it taken. Only digits are added, because the validator also compares the
      // digits of the typed text: 529.982.247-25 matches 52998224725.
      if (!whyFailed(failure).isRefused) this.accounts.addOwn(digitsOf(values.username));
      // Leaves before the draft is dropped, so that the typed values survive a failed try. Nobody
      // waits for the explanation, and the submit ends while the message is still open.
      return void this.explain(failure);
    }
    this.draft.drop();
    // Replaces the entry in the browser's history, so that going back doesn't lead to the
    // completed form.
    await this.navigation.navigateRoot('/', { animationDirection: 'forward', replaceUrl: true });
  }

  private async explain(failure: unknown): Promise<void> {
    const told = this.failures.tell(failure, { header: 'Ops!', otherwise: UNKNOWN });
    // The message and the new check run side by side; the problems are shown once both are over,
    // with the fresh answers in the fields.
    await Promise.all([told, this.accounts.repeat(this.form)]);
    this.steps.showProblems();
  }
}
