import { CurrencyPipe } from '@angular/common';
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { AnalyticsService, BrevaneDataStore, HapticsService, QOVConfig } from '@qov/core/services';
import { OriginModel, ShoppingCartService, type CartModel } from '@qov/plugins/store';
import { cubeOutline, timeOutline } from 'ionicons/icons';
import { switchMap, takeWhile, tap } from 'rxjs';
import {
  Dialogs,
  LoadedComponent,
  loadOnVisit,
  presence,
  ScreenLoader,
  SessionEnd,
  wordsOf,
} from '../../../kit';
import { PaymentBookService } from '../../../services/payment-book.service';
import { AddressLinesComponent } from '../../../components/order-facts/address-lines.component';
import { BookedTimeComponent } from '../../../components/order-facts/booked-time.component';
import { reschedule } from '../booking/select-datetime.page';
import { CheckoutCart } from '../checkout-cart.service';
import { holdNotice } from '../hold-notice';
import type { showPlacedOrder } from '../order-success/order-success.page';
import { changePayment } from '../select-payment/select-payment.page';
import { changeShipping } from '../select-shipping/select-shipping.page';
import { PaymentLinesComponent } from '../../../components/order-facts/payment-lines.component';
import { StepHeaderComponent } from '../step-header.component';

const PLACE = 'ReviewOrderPage';
const PLACING = 'Finalizando sua compra';

/** The last step of the checkout, in which the customer checks the order and places it. */
@Component({
  selector: 'qov-review-order',
  imports: [
    AddressLinesComponent,
    BookedTimeComponent,
    CurrencyPipe,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadedComponent,
    PaymentLinesComponent,
    StepHeaderComponent,
  ],
  templateUrl: './review-order.page.html',
  styleUrls: ['../../../components/order-facts/order-cards.css', './review-order.page.css'],
  host: { '(document:visibilitychange)': 'renewCart()' },
})
export class ReviewOrderPage {
  private readonly cartService = inject(ShoppingCartService);
  private readonly checkoutCart = inject(CheckoutCart);
  private readonly store = inject(BrevaneDataStore);
  private readonly analytics = inject(AnalyticsService);
  private readonly haptics = inject(HapticsService);
  private readonly dialogs = inject(Dialogs);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly navigation = inject(NavController);
  private readonly screens = inject(ScreenLoader);
  private readonly payments = inject(PaymentBookService);
  private readonly settings = inject(QOVConfig).storeSettings;

  private readonly isHere = presence();

  /** Unset until the code of the confirmation is loaded. */
  private showPlaced?: typeof showPlacedOrder;
  protected readonly icons = { cubeOutline, timeOutline };
  /** The id of the order that the cart has become. */
  protected readonly orderId = signal<string | undefined>(undefined);
  /** Ends when the order is placed: the next value is the customer's next cart. */
  private readonly current = toSignal(this.cartService.cartChanges.pipe(takeWhile(() => !this.orderId())));
  private readonly shipped = computed(() => (this.current()?.shipping_method ? this.current() : undefined));
  protected readonly review = loadOnVisit(
    () =>
      this.checkoutCart
        .shipped()
        .pipe(tap({ error: (failure: unknown) => this.analytics.reportException(failure, PLACE) })),
    // If another phone has ordered or emptied the cart, this page must not go on showing it.
    (cart) => cart === this.shipped(),
  );
  protected readonly cart = computed(() => this.review.value());

  protected readonly isDelivery = computed(() => this.cart().shipping_method?.method_type === 'delivery');
  protected readonly address = computed(() =>
    this.isDelivery() ? this.cart().delivery_address : this.cart().warehouse?.address,
  );
  protected readonly payment = computed(() => {
    const { payment_method, payment_method_extra_data } = this.cart();
    const described = this.payments.describe(payment_method, payment_method && payment_method_extra_data);
    return { ...described, name: described.name || 'Escolha uma forma de pagamento' };
  });
  /** The discount as a positive amount. */
  protected readonly discount = computed(() => -Number(this.cart().discount ?? 0));
  protected readonly fee = computed(() => Number(this.cart().shipping_price ?? 0));
  /** Whether there is an address, to which the shipping method still delivers. If it does not, it has no price. */
  protected readonly isReached = computed(
    () => Boolean(this.address()) && this.cart().shipping_price !== null,
  );
  protected readonly holdNotice = computed(() => {
    const { total, payment_method_extra_data } = this.cart();
    const { hold_extra, creditCard_id } = payment_method_extra_data ?? {};
    const extra = Number(hold_extra ?? 0);
    return extra && holdNotice(Number(total), extra, Boolean(creditCard_id));
  });
  protected readonly legalDisclaimer = computed(
    () => (this.cart().has_variable_weight || this.holdNotice()) && this.settings()?.legal_disclaimer,
  );

  /** Whether the total has risen above the cash that the customer will pay with: the payment must then be changed. */
  protected readonly isCashShort = computed(() => {
    const { change } = this.payment();
    return Boolean(change) && Number(change) < Number(this.cart().total);
  });
  protected readonly isPlacing = signal(false);
  /** Whether it is unknown if the server took the order: a message then asks the customer to tap again. */
  protected readonly isUnconfirmed = signal(false);

  constructor() {
    // After a failure, `placeOrder` loads it again.
    void this.loadConfirmation().catch(() => undefined);
    const settings = inject(QOVConfig).getCoreConfig('store_manager_config');
    effect(() => {
      const cart = this.shipped();
      // Placing the order may end with another cart. The customer is told the reason before it shows.
      if (this.isPlacing()) return;
      untracked(() => this.review.reload());
      if (cart) void settings.then(({ origin_app }) => this.markOrigin(cart, origin_app));
    });
  }

  /** While the app was in the background, the cart may have been ordered in another tab or on another phone. */
  protected renewCart(): void {
    if (document.visibilityState === 'hidden' || this.isPlacing()) return;
    this.cartService.updateCartFromDatabase().subscribe({ error: () => undefined });
  }

  /** Notes on the cart that its order comes from the app. */
  private markOrigin(cart: CartModel, id?: string): void {
    if (!id || cart.origin?.id === id) return;
    this.store
      .findRecord(OriginModel, id)
      .pipe(switchMap((origin) => this.cartService.setOrigin(origin)))
      .subscribe({ error: () => console.log('Erro saving origin') });
  }

  protected async changeShipping(): Promise<void> {
    const cart = await changeShipping(this.dialogs);
    // After a change of the address alone, the cart keeps its slot and payment.
    if (!cart || cart.booking_slot) return;
    await this.navigation.navigateForward('/checkout/booking', {
      queryParams: { shippingMethodChanged: true },
    });
  }

  protected async changeSchedule(): Promise<void> {
    await reschedule(this.dialogs);
  }

  protected async changePayment(): Promise<void> {
    await changePayment(this.dialogs);
  }

  protected async placeOrder(): Promise<void> {
    // A second tap may come before the message covers the button.
    if (this.isPlacing()) return;
    if (!this.isReached()) return this.changeShipping();
    if (!this.cart().booking_slot) return this.changeSchedule();
    if (!this.cart().payment_method || this.isCashShort()) return this.changePayment();
    this.isPlacing.set(true);
    this.isUnconfirmed.set(false);
    void this.haptics.impact();
    try {
      // Before the order is sent: the network may fail after it.
      if (!this.showPlaced && !(await this.retryConfirmation())) return this.isPlacing.set(false);
      const placing = this.cartService.placeOrder().pipe(tap(({ id }) => this.orderId.set(id)));
      await this.dialogs.during(PLACING, () => placing);
    } catch (failure) {
      await this.explain(failure);
      this.isPlacing.set(false);
      return;
    }
    await this.showOrder();
  }

  /** Loads the code of the confirmation after all. Resolves to whether to go on with the order. */
  private async retryConfirmation(): Promise<boolean> {
    const cart = this.cart();
    const load = () => this.dialogs.during(PLACING, () => this.loadConfirmation());
    // Meanwhile the customer may have left, or another cart may have taken the place of the one on the screen.
    const isWanted = () => this.isHere() && cart === this.current();
    return Boolean(await this.screens.load(load, isWanted, 'Seu pedido ainda não foi feito.'));
  }

  private async loadConfirmation(): Promise<typeof showPlacedOrder> {
    const file = await import('../order-success/order-success.page');
    return (this.showPlaced = file.showPlacedOrder);
  }

  protected async showOrder(): Promise<void> {
    const isShown = await this.showPlaced!(this.navigation, this.orderId()!);
    // A "back" in the same instant has cut the navigation off.
    if (!isShown) this.cartService.showUnseenOrders();
  }

  private async explain(failure: unknown): Promise<void> {
    this.analytics.reportException(failure, PLACE);
    if (this.checkoutCart.isSessionOver(failure)) return this.sessionEnd.offerSignIn();
    const reasons = wordsOf(failure);
    if (!reasons || reasons.includes('Deadlock')) return this.isUnconfirmed.set(true);
    // Problems with the goods can be solved only in the cart.
    if (await this.dialogs.ask('Ops.', reasons, { yes: 'Ver carrinho', no: 'OK' }))
      await this.checkoutCart.leaveFor('/home/cart');
    else await this.checkoutCart.leaveIfGone(failure);
  }
}
