/*
 * Edits the signed-in customer's personal data. Each new customer that userChanges reports refills
 * the form and sets the validators that suit a person or a company. The form's events are mirrored
 * in a signal, through which canSave and the error messages follow the typing. Saving passes just
 * the edited fields to OwnAccount, then confirms and leaves the page; after a failure the page
 * stays open with the typed text.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  FormControl,
  FormGroup,
  ReactiveFormsModule,
  Validators,
  type AbstractControl,
  type ValidatorFn,
} from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { QOVValidators } from '@qov/core/data';
import { AuthUserService, NumberToolsService } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { UiMaskDirective } from '@qov/ui';
import { distinctUntilChanged, filter } from 'rxjs';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { PersonalFieldsComponent } from '../../../components/personal-fields/personal-fields.component';
import {
  birthDate,
  customerRecord,
  Dialogs,
  EnterLeadsOnDirective,
  Failures,
  LoadedComponent,
  oneAtATime,
  phoneNumber,
  showGaps,
  wayBack,
} from '../../../kit';
import { dayAsTyped, isPerson } from '../../../services/account-facts';
import { OwnAccount, renamed, type AccountValues } from './own-account.service';

/**
 * Being non-nullable, such a field goes back to an empty string on reset, never to null, so the
 * code below can treat its values as text.
 */
const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

/**
 * The date is optional: an empty field passes, and only typed text is checked.
 */
const birthDateOrNone = (field: AbstractControl) => (field.value ? birthDate(field) : null);

/** The error messages of each field, by validation error. */
const PROBLEMS: Record<string, Record<string, string>> = {
  name: { required: 'Preencher o nome', invalidName: 'Preencher o nome e o sobrenome' },
  email: { required: 'Preencher o email', email: 'Email inválido' },
  phone: {
    required: 'Preencher o Celular',
    minlength: 'Preencher o número de celular',
    invalidPhone: 'Preencher o número de celular',
  },
  username: { invalidCPF: 'CPF inválido', invalidCNPJ: 'CNPJ inválido' },
};

/** Lets the customer change their personal data. */
@Component({
  selector: 'market-account-form',
  imports: [
    EnterLeadsOnDirective,
    HeaderA1Component,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    LoadedComponent,
    PersonalFieldsComponent,
    ReactiveFormsModule,
    UiMaskDirective,
  ],
  templateUrl: './account-form.page.html',
})
export class AccountFormPage {
  private readonly account = inject(OwnAccount);
  private readonly numbers = inject(NumberToolsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly goBack = wayBack('/cdash/account-info');

  protected readonly customer = customerRecord();
  /** Whether the account is a person's, with a CPF, or a company's, with a CNPJ. Set when the form is filled. */
  protected readonly isPerson = signal(true);

  protected readonly form = new FormGroup({
    name: text(Validators.required),
    email: text(Validators.required, Validators.email),
    phone: text(Validators.required, phoneNumber),
    username: text(Validators.required),
    dob: text(birthDateOrNone),
    gender: text(),
    marital_status: text(),
  });
  /**
   * Angular's form state isn't made of signals. This one changes with each event of the form and
   * its fields, and serves as the trigger for whatever reads form state.
   */
  private readonly events = toSignal(this.form.events);
  protected readonly canSave = computed(() => {
    // Read only to depend on it. Without this line the computed would keep its first result, since
    // form.valid notifies no signal.
    this.events();
    return this.form.valid;
  });

  constructor() {
    inject(AuthUserService)
      .userChanges.pipe(
        filter((user) => user !== null),
        // Only another customer gets a new form: a change of the same customer's record must not erase typed text.
        distinctUntilChanged((before, now) => before.id === now.id),
        takeUntilDestroyed(),
      )
      .subscribe((user) => this.fillIn(user));
  }

  /**
   * The order matters: setValidators doesn't check the current value, so the new validators take
   * effect with the reset that follows. The reset also marks the fields as untouched by the
   * customer, which written relies on to find the edited ones.
   */
  private fillIn(user: UserModel): void {
    const { name, username } = this.form.controls;
    this.isPerson.set(isPerson(user));
    name.setValidators(
      isPerson(user) ? [Validators.required, QOVValidators.fullName()] : Validators.required,
    );
    // setValidators replaces the whole set, including the one given at construction, so required
    // has to be listed again.
    username.setValidators([
      Validators.required,
      isPerson(user) ? QOVValidators.cpf() : QOVValidators.cnpj(),
    ]);
    this.form.reset({
      name: user.full_name,
      email: user.email ?? '',
      phone: user.phone ?? '',
      username: user.username,
      dob: dayAsTyped(user.dob ?? ''),
      gender: user.gender ?? '',
      marital_status: user.marital_status ?? '',
    });
    showGaps(this.form);
  }

  protected problem(name: keyof typeof this.form.controls): string {
    // Makes a template that calls this method depend on the form's events, so the message is
    // worked out again as the customer types.
    this.events();
    const field = this.form.controls[name];
    // This message depends on the kind of account, so it can't come from the fixed table.
    if (name === 'username' && field.hasError('required'))
      return `Preencher o ${this.isPerson() ? 'CPF' : 'CNPJ'}`;
    // Only the first error gets a message. With { required: true } on the email, error is
    // 'required' and the result is 'Preencher o email'. A valid field, or an error that the table
    // doesn't list, gives an empty string.
    const [error = ''] = Object.keys(field.errors ?? {});
    return PROBLEMS[name]?.[error] ?? '';
  }

  protected readonly save = oneAtATime(async () => {
    // Checked here too, so that saving doesn't depend on the caller having looked at canSave.
    if (!this.form.valid) return;
    const user = this.customer.value();
    try {
      await this.dialogs.during('Salvando', () => this.account.change(user, this.written(user)));
    } catch (failure) {
      // Returning here skips the success message and the way back. The edited fields stay marked
      // as dirty, so a second attempt sends them again.
      return this.failures.tell(failure, { header: 'Não foi possível salvar as alterações' });
    }
    await this.dialogs.tell('Usuário alterado com sucesso', '', 'Ok');
    await this.goBack();
  });

  /** Contains only changed fields: the others may be newer on the server than in the form. */
  private written(user: UserModel): AccountValues {
    // Dirty means edited since the last fill. A field that was changed and then typed back to its
    // old value still counts.
    const touched = Object.entries(this.form.controls).filter(([, field]) => field.dirty);
    // Name, username and date need converting and are taken out; the remaining values go as they
    // are, so a gender that was cleared is sent as an empty string.
    const { name, username, dob, ...values }: Partial<ReturnType<typeof this.form.getRawValue>> =
      Object.fromEntries(touched.map(([field, { value }]) => [field, value]));
    // Spreading undefined, false or an empty string adds no key, so each condition decides whether
    // its field is sent. If only the date was edited, to 31/12/1990, the result is { dob:
    // '1990-12-31' }. A name equal to the stored full name is left out, so its parts aren't
    // divided anew.
    return {
      ...values,
      ...(username && { username: this.numbers.getNumbersFromString(username) }),
      ...(name && name !== user.full_name && renamed(user, name)),
      // An emptied date is not sent, and the server keeps the old one.
      ...(dob && { dob: dob.split('/').reverse().join('-') }),
    };
  }
}
