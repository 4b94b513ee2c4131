import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators, type ValidatorFn } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AddressModel, findLost, whyFailed } from '@qov/core/data';
import { BrPostalCodePipe } from '@qov/core/pipes';
import { BrevaneDataStore, NumberToolsService, QOVConfig } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { CreditCardModel, PaymentMethodModel } from '@qov/plugins/store';
import { UiMaskDirective, UiTaxvatInputComponent } from '@qov/ui';
import { concat, defer, from, map, of, shareReplay, switchMap, tap, type Observable } from 'rxjs';
import { HeaderA1Component } from '../../components/header-a1/header-a1.component';
import {
  CloseButtonComponent,
  customerRecord,
  Dialogs,
  EmptyComponent,
  EnterLeadsOnDirective,
  Failures,
  formOwner,
  LoadedComponent,
  needOwn,
  SessionEnd,
  wayBack,
} from '../../kit';
import { PaymentBookService } from '../../services/payment-book.service';
import { addAddress } from '../address-form/address-form.page';
import { cardExpiration } from './card-expiration';
import { RobotCheckComponent } from './robot-check.component';

interface Result {
  creditCard: CreditCardModel | null;
}

/** Lets the customer add a card. Resolves to the saved one, or to undefined when they back out. */
export async function addCard(dialogs: Dialogs): Promise<CreditCardModel | undefined> {
  const result = await dialogs.open<Result>(PaymentFormPage, {
    name: 'Cadastrar novo Cartão de Crédito',
    inputs: { asModal: true },
  });
  return result?.creditCard ?? undefined;
}

interface Opening {
  /** The card to change; none while a new one is written. */
  card?: CreditCardModel;
  /** The payment method that charges the new card. Undefined in a shop that takes no cards in the app. */
  gateway?: Observable<PaymentMethodModel>;
}

/** Input masks for the card number: groups of four, and the layout of cards with fifteen digits. */
const MASK_IN_FOURS = '0000 0000 0000 0000';
const MASK_OF_FIFTEEN = '0000 000000 000009';

/** The fields that cannot be changed once a card is saved. */
const UNCHANGEABLE = ['number', 'expiration', 'name', 'code', 'taxvat'] as const;

const BOOK = '/cdash/payment-book';

const NOT_SAVED = 'Não foi possível salvar seu cartão de crédito';

const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

/**
 * Adds a card to the customer's own, or changes or deletes one. Its number and code are in the form and in the
 * one request that creates the card, and nowhere else.
 */
@Component({
  selector: 'market-payment-form',
  imports: [
    CloseButtonComponent,
    BrPostalCodePipe,
    EmptyComponent,
    EnterLeadsOnDirective,
    HeaderA1Component,
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonHeader,
    IonInput,
    IonRadio,
    IonRadioGroup,
    IonToolbar,
    LoadedComponent,
    ReactiveFormsModule,
    RobotCheckComponent,
    UiMaskDirective,
    UiTaxvatInputComponent,
  ],
  templateUrl: './card-form.page.html',
  styleUrl: './card-form.page.css',
})
export class PaymentFormPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly config = inject(QOVConfig);
  private readonly numbers = inject(NumberToolsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly sessionEnd = inject(SessionEnd);
  protected readonly goBack = wayBack(BOOK);
  protected readonly pictureOf = inject(PaymentBookService).pictureOf;

  /** The card to change; without it the form is for a new one. */
  readonly paymentId = input<string>();
  readonly asModal = input(false);

  private readonly robotCheck = viewChild(RobotCheckComponent);

  protected readonly form = new FormGroup({
    alias: text(),
    number: text(Validators.required, Validators.minLength(13)),
    expiration: text(Validators.required, cardExpiration),
    name: text(Validators.required),
    code: text(Validators.required),
    taxvat: text(Validators.required),
    isKept: new FormControl(true, { nonNullable: true }),
    billingAddress: text(Validators.required),
    robotCheck: text(Validators.required),
  });
  private readonly events = toSignal(this.form.events);
  protected readonly mask = signal(MASK_IN_FOURS);
  private readonly isSaving = signal(false);
  /** The new card as it was last sent, without its number and code. */
  private tried?: CreditCardModel;

  protected readonly customer = customerRecord();
  private readonly owner = formOwner(this.customer);
  protected readonly opening = rxResource({
    params: () => (this.owner() ? { id: this.paymentId() } : undefined),
    stream: ({ params: { id } }) => this.open(this.customer.value(), id),
  });
  protected readonly ownAddresses = rxResource({
    params: this.owner,
    stream: ({ params: user }) =>
      this.store.findAll(AddressModel, { filter: { user } }).pipe(map((found) => found.getModels())),
  });
  private readonly newAddresses = signal<AddressModel[]>([]);
  protected readonly addresses = computed(() => {
    const added = this.newAddresses();
    const own = this.ownAddresses.hasValue() ? this.ownAddresses.value() : [];
    return [...added, ...own.filter(({ id }) => added.every((address) => address.id !== id))];
  });

  /** The reason why the form cannot be sent, if no field shows one. */
  protected readonly obstacle = computed(() => {
    this.events();
    const { billingAddress, ...others } = this.form.controls;
    const isRestFilled = Object.values(others).every((field) => field.valid || field.disabled);
    return billingAddress.invalid && isRestFilled ? 'Escolha o endereço de cobrança' : undefined;
  });
  protected readonly expirationProblem = computed(() => {
    this.events();
    const problem: string | undefined = this.form.controls.expiration.getError('expiration');
    return problem ?? 'Favor preencher o vencimento do cartão';
  });
  protected readonly numberProblem = computed(() => {
    this.events();
    return this.form.controls.number.hasError('required')
      ? 'Favor preencher o número do cartão'
      : 'O número do cartão está incompleto';
  });
  protected readonly canSave = computed(() => {
    this.events();
    return this.form.valid && !this.isSaving();
  });

  private open(user: UserModel, id?: string): Observable<Opening> {
    const opening: Observable<Opening> = id
      ? this.store.findRecord(CreditCardModel, id, { include: CreditCardModel.include }).pipe(
          tap((card) => needOwn(card, user)),
          map((card) => ({ card })),
        )
      : from(this.config.getCoreConfig('store_manager_config')).pipe(
          map(({ default_gateway: id }) => ({ gateway: id ? this.findGateway(id) : undefined })),
        );
    return opening.pipe(tap(({ card }) => this.fillIn(user, card)));
  }

  private findGateway(id: string): Observable<PaymentMethodModel> {
    const gateway = this.store.findRecord(PaymentMethodModel, id).pipe(shareReplay(1));
    // Read while the customer fills in the form. If it fails, saving reads it again.
    gateway.subscribe({ error: () => undefined });
    return gateway;
  }

  private fillIn(user: UserModel, card?: CreditCardModel): void {
    const fields = this.form.controls;
    this.form.reset();
    this.newAddresses.set([]);
    this.tried = undefined;
    const taxvat = this.numbers.getNumbersFromString(user.username ?? '');
    // The username of a guest account begins with "guest_": it is no taxpayer number.
    if ([11, 14].includes(taxvat.length)) fields.taxvat.setValue(taxvat);
    if (!card) return;
    this.form.patchValue({
      alias: card.alias ?? '',
      number: `**** **** **** ${card.cc_last_digits}`,
      expiration: `${String(card.cc_exp_month).padStart(2, '0')}/${String(card.cc_exp_year).slice(-2)}`,
      name: '****** *** ***** *******',
      code: '****',
      billingAddress: card.billing_address?.id ?? '',
    });
    for (const name of UNCHANGEABLE) fields[name].disable();
    fields.billingAddress.clearValidators();
    fields.billingAddress.updateValueAndValidity();
  }

  protected groupDigits(): void {
    const digits = this.numbers.getNumbersFromString(this.form.controls.number.value);
    this.mask.set(digits.length === 15 ? MASK_OF_FIFTEEN : MASK_IN_FOURS);
  }

  protected async addAddress(): Promise<void> {
    const address = await addAddress(this.dialogs);
    if (!address) return;
    this.newAddresses.update((added) => [address, ...added]);
    this.form.controls.billingAddress.setValue(address.id);
  }

  protected async save(): Promise<void> {
    if (!this.canSave()) return;
    this.isSaving.set(true);
    const { card: former } = this.opening.value()!;
    let saved: CreditCardModel;
    try {
      saved = await this.dialogs.during('Salvando Cartão de Crédito', () => this.send());
    } catch (failure) {
      // The form keeps its values, so that the customer can send them again.
      this.isSaving.set(false);
      this.robotCheck()?.renew();
      // Another phone has deleted the card: reloading makes the page say so.
      if (former && whyFailed(failure).isInaccessible) return void this.opening.reload();
      return this.tellWhy(failure);
    }
    // The page may stay in memory after the customer has left, but the card's number and code must not.
    if (!former) this.form.reset();
    this.tried = undefined;
    if (this.asModal()) return this.closeWith(saved);
    await this.dialogs.tell(`Cartão de Crédito ${former ? 'salvo' : 'cadastrado'} com sucesso`, '', 'Ok');
    await this.goBack();
  }

  private send(): Observable<CreditCardModel> {
    const { card, gateway } = this.opening.value()!;
    const written = this.form.getRawValue();
    const values = {
      alias: written.alias || (card ? undefined : written.name),
      one_time_use: written.isKept ? 0 : 1,
      billing_address: this.addresses().find(({ id }) => id === written.billingAddress),
      recaptcha: written.robotCheck,
    };
    if (card) return this.store.createRecord(CreditCardModel, { id: card.id, ...values }).save();
    const number = this.numbers.getNumbersFromString(written.number);
    const [month, year] = written.expiration.split('/');
    const create = (payment_method: PaymentMethodModel) => {
      if (!this.tried || this.tried.id) this.tried = this.store.createRecord(CreditCardModel);
      return Object.assign(this.tried, values, {
        cc_number: number,
        cc_last_digits: number.slice(-4),
        cc_exp_month: month,
        cc_exp_year: Number(`20${year}`),
        cc_name: written.name,
        cc_ccv: written.code,
        taxvat: this.numbers.getNumbersFromString(written.taxvat),
        last_ccv_transaction: new Date(),
        payment_method,
        user: this.customer.value(),
      }).save();
    };
    const creation = gateway!.pipe(switchMap(create));
    const { tried } = this;
    if (!tried) return creation;
    // The server never changes a card's name or CPF, so one whose answer was lost makes way for what is typed now.
    const deletion = defer(() =>
      tried.id ? this.store.deleteRecord(CreditCardModel, tried.id) : of(undefined),
    );
    return concat(findLost(tried), deletion.pipe(switchMap(() => creation)));
  }

  private async tellWhy(failure: unknown): Promise<void> {
    const why = whyFailed(failure);
    if (why.isSignedOut) return this.sessionEnd.offerSignIn();
    const reason = this.failures.reason(failure, NOT_SAVED);
    if (why.hasNoAnswer) await this.dialogs.tell(NOT_SAVED, reason);
    else await this.dialogs.tell(reason.replaceAll('\n', ', '), '');
  }

  protected async delete(): Promise<void> {
    const { card } = this.opening.value()!;
    const isSure = await this.dialogs.ask('Excluir cartão', 'Confirma a exclusão desse cartão?', {
      yes: 'Confirmar',
      no: 'Cancelar',
    });
    if (!isSure) return;
    try {
      await this.dialogs.during('Excluindo Cartão', () => this.store.deleteRecord(CreditCardModel, card!.id));
    } catch (failure) {
      return this.failures.tell(failure);
    }
    await this.goBack();
  }

  protected async closeWith(creditCard: CreditCardModel | null): Promise<void> {
    await this.dialogs.close({ creditCard } satisfies Result);
  }
}
