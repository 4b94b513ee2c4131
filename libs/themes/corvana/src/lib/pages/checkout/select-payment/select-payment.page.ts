import { CurrencyPipe } from '@angular/common';
import { Component, computed, effect, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { RadioGroupCustomEvent } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { whyFailed } from '@qov/core/data';
import { AnalyticsService, AuthUserService, NumberToolsService, QOVConfig } from '@qov/core/services';
import {
  CheckoutService,
  ShoppingCartService,
  StorePaymentService,
  type CreditCardModel,
  type PaymentMethodModel,
} from '@qov/plugins/store';
import { UiMaskDirective } from '@qov/ui';
import { add } from 'ionicons/icons';
import { combineLatest, map } from 'rxjs';
import { Dialogs, Failures, latestCustomerId, LoadedComponent, oneAtATime } from '../../../kit';
import { PaymentBookService } from '../../../services/payment-book.service';
import { addCard } from '../../card-form/card-form.page';
import { CheckoutCart } from '../checkout-cart.service';
import { CheckoutStep, openStep } from '../checkout-step';
import { holdNotice } from '../hold-notice';
import { StepFooterComponent } from '../step-footer.component';
import { StepHeaderComponent } from '../step-header.component';
import { pickOption } from './option-wheel.component';
import {
  asMoney,
  choiceOf,
  entryOf,
  holdFor,
  isCodeDue,
  isOnline,
  optionsFrom,
  suits,
  valueOf,
  type PaymentEntry,
  type PaymentOption,
} from './payment-options';
import { PaymentsReader } from './payments-reader.service';

/** Lets the customer change the payment. Resolves to the cart with it, or to undefined when they back out. */
export const changePayment = (dialogs: Dialogs) => openStep(dialogs, SelectPaymentPage, 'Pagamento');

const CODE = {
  placeholder: 'Código de segurança',
  inputmode: 'numeric',
  autocomplete: 'off',
  maxlength: 4,
} as const;

/** The step of the checkout in which the customer chooses how to pay. */
@Component({
  selector: 'qov-select-payment',
  imports: [
    CurrencyPipe,
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    IonLabel,
    IonRadio,
    IonRadioGroup,
    IonSegment,
    IonSegmentButton,
    LoadedComponent,
    StepFooterComponent,
    StepHeaderComponent,
    UiMaskDirective,
  ],
  templateUrl: './select-payment.page.html',
  styleUrl: './select-payment.page.css',
})
export class SelectPaymentPage {
  private readonly cart = inject(ShoppingCartService);
  private readonly checkoutCart = inject(CheckoutCart);
  private readonly checkout = inject(CheckoutService);
  private readonly reader = inject(PaymentsReader);
  private readonly payments = inject(StorePaymentService);
  private readonly analytics = inject(AnalyticsService);
  private readonly numbers = inject(NumberToolsService);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly user = toSignal(inject(AuthUserService).userChanges);
  protected readonly pictureOf = inject(PaymentBookService).pictureOf;
  private readonly step = new CheckoutStep('select-payment', 'SelectPaymentPage');

  protected readonly icons = { add };
  protected readonly offer = this.step.load(() =>
    combineLatest([this.checkoutCart.shipped(), this.reader.get()]).pipe(
      map(([cart, { methods, cards }]) => {
        const purchase = {
          total: Number(cart.total),
          quantity: this.cart.getTotalItemsQty(),
          isPickup: this.cart.getShippingMethodType() === 'pickup',
        };
        return { ...purchase, cards, methods: methods.filter((method) => suits(method, purchase)) };
      }),
    ),
  );

  private readonly newCards = linkedSignal<unknown, CreditCardModel[]>({
    source: latestCustomerId(),
    computation: () => [],
  });
  /** The ids of the cards whose security code the server has just accepted. */
  private readonly confirmedCards = signal<string[]>([]);

  private readonly options = computed(() =>
    this.offer.hasValue() ? optionsFrom(this.offer.value(), this.newCards()) : [],
  );
  protected readonly hasOnline = computed(() => this.hasMethod(isOnline));
  protected readonly hasOffline = computed(() => this.hasMethod((method) => !isOnline(method)));
  protected readonly takesCards = computed(() =>
    this.hasMethod(({ payment_type }) => payment_type === 'card'),
  );
  /** Whether the tab for payment in the app is open, rather than the one for payment on delivery or pickup. */
  protected readonly isInApp = computed(() => {
    const method = this.chosen()?.method;
    const isWanted = this.entry()?.isInApp ?? (!method || isOnline(method));
    return this.hasOnline() && (isWanted || !this.hasOffline());
  });
  protected readonly shown = computed(() =>
    this.options().filter(({ method }) => isOnline(method) === this.isInApp()),
  );
  protected readonly hasCards = computed(() => this.options().some(({ card }) => card));
  private readonly settings = inject(QOVConfig).storeSettings;
  /** Without a gateway no card can be added. */
  protected readonly hasGateway = computed(() => {
    const settings = this.settings();
    return settings && Boolean(settings.default_gateway);
  });

  protected readonly entry = this.step.pick(entryOf);
  protected readonly chosen = computed(() =>
    this.options().find(({ value }) => value === this.entry()?.value),
  );
  protected readonly needsCode = computed(() => {
    const card = this.chosen()?.card;
    return Boolean(card && !this.confirmedCards().includes(card.id) && isCodeDue(card));
  });
  protected readonly asMoney = asMoney;
  private readonly codeField = viewChild<string, IonInput>('codeField', { read: IonInput });
  /** Whether an arrow key has selected the option: no field gets the focus then, since the customer may move on. */
  private isByArrowKey = false;

  constructor() {
    effect(() => {
      const field = this.codeField();
      if (this.isByArrowKey) return;
      // The inner input of a new `ion-input` exists only later.
      void field?.getInputElement().then((input) => input.focus());
    });
  }

  private hasMethod(isKind: (method: PaymentMethodModel) => boolean): boolean {
    return this.offer.hasValue() && this.offer.value().methods.some(isKind);
  }

  protected async choose(event: RadioGroupCustomEvent): Promise<void> {
    // The change events of fields inside the radio group bubble up to it.
    if (event.target !== event.currentTarget) return;
    const { event: cause, value } = event.detail;
    this.isByArrowKey = cause instanceof KeyboardEvent && cause.key.startsWith('Arrow');
    this.take(value);
    if (this.isByArrowKey || (await this.pickDetail()) !== undefined) return;
    // Without the detail, the option is not chosen either. The customer may have chosen another one meanwhile.
    if (this.entry()?.value === value) this.take(undefined);
  }

  /** Another tap on the chosen option lets the customer correct its detail. */
  protected async chooseAgain({ value }: PaymentOption): Promise<void> {
    if (value === this.entry()?.value && this.entry()?.detail) await this.pickDetail();
  }

  /** Asks for one of the method's extra options. Resolves to '' if it has none, to undefined when the customer backs out. */
  private async pickDetail(): Promise<string | undefined> {
    const { method, value } = this.chosen()!;
    const { extra_options, display_name } = method;
    const isWanted = () => this.step.isCurrent() && this.entry()?.value === value;
    const options = (extra_options ?? '')
      .split(',')
      .map((detail) => detail.trim())
      .filter(Boolean);
    if (!options.length) return '';
    const former = options.find((option) => option === this.entry()?.detail);
    const detail = await pickOption(this.dialogs, display_name, { options, former }, isWanted);
    if (detail && isWanted()) this.enter({ detail });
    return detail;
  }

  private take(value: string | undefined): void {
    this.entry.set({ value, isInApp: this.isInApp() });
  }

  protected enter(part: PaymentEntry): void {
    this.entry.update((others) => ({ ...others, ...part }));
  }

  protected async addCard(): Promise<void> {
    const card = await addCard(this.dialogs);
    if (!card) return;
    this.newCards.update((cards) => [card, ...cards]);
    this.confirmedCards.update((ids) => [...ids, card.id]);
    this.take(valueOf(card));
  }

  protected readonly submit = oneAtATime(async () => {
    const option = this.chosen();
    if (!option) return;
    // Read at the tap: while a dialog is open, the choice may follow the cart.
    const entry = this.entry()!;
    const needsCode = this.needsCode();
    const detail = entry.detail || (await this.pickDetail());
    if (detail === undefined) return;
    if (needsCode && !(await this.confirm(option.card!, entry.code))) return;
    if (!this.step.isCurrent() || this.isChangeTooSmall(entry.change)) return;
    const extra = isOnline(option.method) ? await this.announceHold(option) : 0;
    const change = this.checkout.changeButAsFloat(entry.change ?? '');
    if (extra !== undefined) await this.save(option, { extra, change, detail });
  });

  /** Has the server check the card's security code. Resolves to whether the server has accepted it. */
  private async confirm(card: CreditCardModel, entered?: string): Promise<boolean> {
    const code = entered || (await this.dialogs.askFor('Código de segurança obrigatório', CODE));
    if (!code) return false;
    const digits = this.numbers.getNumbersFromString(code);
    try {
      await this.dialogs.during('Verificando código', () => this.payments.checkSecurityCode(card.id, digits));
    } catch (failure) {
      this.step.report(failure);
      const { isRefused } = whyFailed(failure);
      // A code that the server has not checked can be sent again.
      this.enter({ code: isRefused ? '' : code });
      // No `await`: the customer can try again as soon as the message closes.
      void this.failures.tell(failure, {
        header: 'Ops',
        otherwise: isRefused ? 'CCV inválido' : undefined,
      });
      return false;
    }
    this.enter({ code: '' });
    this.confirmedCards.update((ids) => [...ids, card.id]);
    return true;
  }

  private isChangeTooSmall(change?: string): boolean {
    if (!change || this.checkout.changeButAsFloat(change) >= this.offer.value().total) return false;
    void this.dialogs.tell('Ops', 'Valor a ser pago não pode ser menor que o total do pedido!');
    return true;
  }

  /** Resolves to the amount once the customer has agreed. */
  private async announceHold({ card }: PaymentOption): Promise<number | undefined> {
    const { total } = this.offer.value();
    const extra = holdFor(total);
    return (await this.dialogs.tell('Atenção', holdNotice(total, extra, Boolean(card)))) ? extra : undefined;
  }

  private async save(option: PaymentOption, details: Parameters<typeof choiceOf>[1]): Promise<void> {
    const { method, card } = option;
    const choice = choiceOf(option, details);
    const address = card?.billing_address ?? this.user()?.default_billing_address;
    const brand = card?.cc_brand || details.detail;
    await this.step.save(
      'Salvando método de pagamento',
      () => this.cart.setPaymentMethod(method, choice, address),
      (cart) => {
        this.analytics.pixelEvent('AddPaymentInfo', {
          payment_method: method.payment_type,
          ...(brand && { credit_card_brand: brand }),
        });
        this.analytics.firebaseCheckout('add_payment_info', cart);
      },
    );
  }
}
