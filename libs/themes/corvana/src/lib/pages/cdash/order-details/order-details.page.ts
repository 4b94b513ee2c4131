/*
 * Loads one order and derives from it what the page shows. Two further reads wait for the order:
 * one for the payment method with its icon, one for the last transaction. Until they answer, or if
 * they fail, the page falls back on what the order itself holds. The derived values read the order
 * without checking that it is there, so the template may use them only once the order has a value.
 */
import { CurrencyPipe } from '@angular/common';
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderModel, PaymentMethodModel, StorePaymentService } from '@qov/plugins/store';
import { format, formatDistance, max } from 'date-fns';
import { ptBR } from 'date-fns/locale/pt-BR';
import { checkmark, cubeOutline, timeOutline } from 'ionicons/icons';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { AddressLinesComponent } from '../../../components/order-facts/address-lines.component';
import { BookedTimeComponent } from '../../../components/order-facts/booked-time.component';
import { PaymentLinesComponent } from '../../../components/order-facts/payment-lines.component';
import { WidgetConnectionErrorComponent } from '../../../components/widget-connection-error/widget-connection-error.component';
import { WidgetOrderStatusComponent } from '../../../components/widgets/widget-order-status/widget-order-status.component';
import {
  latestCustomerId,
  LoadedComponent,
  loadOnVisit,
  namePage,
  PullToRefreshComponent,
} from '../../../kit';
import { PaymentBookService } from '../../../services/payment-book.service';
import { OrderLineComponent } from './order-line.component';

/** The details of one order: its progress, time, place, payment and lines. */
@Component({
  selector: 'market-order-details',
  imports: [
    AddressLinesComponent,
    BookedTimeComponent,
    CurrencyPipe,
    HeaderA1Component,
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonRouterLink,
    LoadedComponent,
    OrderLineComponent,
    PaymentLinesComponent,
    PullToRefreshComponent,
    RouterLink,
    WidgetConnectionErrorComponent,
    WidgetOrderStatusComponent,
  ],
  templateUrl: './order-details.page.html',
  styleUrls: [
    '../../../components/order-facts/order-cards.css',
    '../../../components/widgets/widget-order-status/order-step.css',
    './order-details.page.css',
  ],
})
export class OrderDetailsPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly payments = inject(PaymentBookService);
  private readonly transactions = inject(StorePaymentService);

  /** From the route. */
  readonly id = input.required<string>();

  protected readonly icons = { checkmark, cubeOutline, timeOutline };
  /**
   * The request is given as a function because a required input can't be read while the class is
   * being constructed. One answer brings the related records too, among them the product of each
   * line, which the line component needs for its picture.
   */
  protected readonly order = loadOnVisit(
    () =>
      this.store.findRecord(OrderModel, this.id(), {
        include: 'lines,lines.product,shipping_address,shipping_method,payment_method,booking_slot',
      }),
    (_order, failure) => !whyFailed(failure).isInaccessible,
    latestCustomerId(),
  );
  /** The payment method with its icon, which the order's answer doesn't include. */
  private readonly pictured = rxResource({
    // With undefined the resource stays idle, so nothing is requested before the order is there,
    // or for an order without a payment method.
    params: () => (this.order.hasValue() && this.order.value().payment_m_id) || undefined,
    stream: ({ params: id }) => this.store.findRecord(PaymentMethodModel, id, { include: 'icon' }),
  });
  /**
   * Describes the order's own payment method first and switches to the one with the icon when that
   * arrives. If that read fails, the first description stays.
   */
  protected readonly payment = computed(() => {
    const { payment_method, payment_method_extra_data } = this.order.value();
    const method = this.pictured.hasValue() ? this.pictured.value() : payment_method;
    return this.payments.describe(method, payment_method_extra_data);
  });
  /**
   * The clock is no signal, so the "ago" part is worked out anew only when the order changes, not
   * as time passes.
   */
  protected readonly placed = computed(() => {
    const { created } = this.order.value();
    if (!created) return '';
    // The phone's clock may be behind the server's.
    const now = max([created, new Date()]);
    // If the order was created at 10:00:30 and the phone says 10:00:00, "now" becomes 10:00:30.
    // The distance is then zero and reads as past ("há"), where the phone's own time would give a
    // future "em".
    const ago = formatDistance(created, now, { addSuffix: true, locale: ptBR });
    return `${ago}, ${format(created, "dd/MM/yyyy 'às' HH:mm")}`;
  });
  /** The discount as a positive amount. */
  protected readonly discount = computed(() => -Number(this.order.value().discount_amount ?? 0));
  protected readonly lastTransaction = resource({
    params: () => (this.order.hasValue() ? this.order.value() : undefined),
    // Null means "read, and there is none". An undefined result would make hasValue() false, just
    // as if nothing had been read yet.
    loader: async ({ params: order }) => (await this.transactions.getLastTransaction(order)) ?? null,
  });
  /** The refunded amount. Undefined until it is read, if the order's status says that there is one. */
  protected readonly refund = computed(() => {
    // An order with status "refunded" gives undefined while the transaction loads, then for
    // example 12.5 for "12.50". A "completed" one gives 0 in the meantime. If the read fails, both
    // give 0, since nothing is loading any more.
    if (this.lastTransaction.hasValue()) return Number(this.lastTransaction.value()?.refund_amount ?? 0);
    const isRefunded = ['refunded', 'partially_refunded'].includes(this.order.value().status);
    return isRefunded && this.lastTransaction.isLoading() ? undefined : 0;
  });
  /** The amount that a card or PIX payment left open; 0 once a transaction has paid it. */
  protected readonly missing = computed(() => {
    // While the transaction is loading or couldn't be read, the order doesn't count as paid, so a
    // missing_amount of 15 stays 15 until a transaction with status "success" is there.
    const isPaid = this.lastTransaction.hasValue() && this.lastTransaction.value()?.status === 'success';
    return isPaid ? 0 : (this.order.value().extra_data?.missing_amount ?? 0);
  });
  /** Discounts come last. */
  protected readonly lines = computed(() => {
    // Both parts keep the order in which the lines came: discount A, product B, discount C,
    // product D become B, D, A, C. The result is a new array, and the record's own one stays as it
    // was.
    const lines = this.order.value().lines ?? [];
    return [...lines.filter((line) => line.product_id), ...lines.filter((line) => !line.product_id)];
  });
  /** Only a refresh that the customer has asked for tells of its failure: other failed reads leave the page as it is. */
  protected readonly isRefreshFailed = signal(false);
  protected readonly onRefreshContent = async () => {
    // The error may be read only after the refresh has ended. Setting the flag either way also
    // clears the message of an earlier failure when this refresh succeeds.
    await this.order.refresh();
    this.isRefreshFailed.set(Boolean(this.order.refreshError()));
  };

  constructor() {
    namePage(() => (this.order.hasValue() ? `Pedido ${this.order.value().order_num}` : undefined));
  }
}
