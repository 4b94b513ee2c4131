import { CurrencyPipe } from '@angular/common';
import { Component, computed, DestroyRef, effect, inject, input, signal, type OnInit } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { isPricedByKilo, whyFailed } from '@qov/core/data';
import {
  AnalyticsService,
  BACK_BUTTON_PRIORITY,
  BrevaneDataStore,
  HapticsService,
  PhoneApp,
} from '@qov/core/services';
import { OrderModel, ShoppingCartService } from '@qov/plugins/store';
import { checkmark, cubeOutline, homeOutline, timeOutline } from 'ionicons/icons';
import { fromEvent, map, startWith, tap } from 'rxjs';
import { WidgetConnectionErrorComponent } from '../../../components/widget-connection-error/widget-connection-error.component';
import { WidgetNetworkComponent } from '../../../components/widget-network/widget-network.component';
import { CorvanaResolver } from '../../../corvana.resolver';
import { Dialogs, presence } from '../../../kit';
import { AddressLinesComponent } from '../../../components/order-facts/address-lines.component';
import { BookedTimeComponent } from '../../../components/order-facts/booked-time.component';

/** How long the confirmation has to be in view until the customer is taken to have seen it. */
const SEEN_MS = 2000;

/**
 * Opens the page of a placed order, from which "back" doesn't lead to its checkout. Pages that place orders load this
 * file before they send the order, since the network may fail after it.
 */
export const showPlacedOrder = (navigation: NavController, id: string): Promise<boolean> =>
  navigation.navigateRoot(['/checkout/order-success', id], { replaceUrl: true });

/** Confirms an order, with the time and place of its delivery or pickup. */
@Component({
  selector: 'qov-order-success',
  imports: [
    AddressLinesComponent,
    BookedTimeComponent,
    CurrencyPipe,
    IonButton,
    IonContent,
    IonIcon,
    WidgetConnectionErrorComponent,
    WidgetNetworkComponent,
  ],
  templateUrl: './order-success.page.html',
  styleUrl: './order-success.page.css',
})
export class OrderSuccessPage implements OnInit {
  private readonly store = inject(BrevaneDataStore);
  private readonly cart = inject(ShoppingCartService);
  private readonly analytics = inject(AnalyticsService);
  private readonly haptics = inject(HapticsService);
  private readonly navigation = inject(NavController);
  private readonly dialogs = inject(Dialogs);
  private readonly start = inject(CorvanaResolver);
  private readonly isHere = presence();

  /** From the route. */
  readonly id = input.required<string>();

  protected readonly icons = { checkmark, cubeOutline, homeOutline, timeOutline };
  protected readonly order = rxResource({
    params: () => this.id(),
    stream: ({ params: id }) =>
      this.store
        .findRecord(OrderModel, id, {
          include: 'shipping_address,booking_slot,shipping_method,payment_method,lines',
        })
        .pipe(tap((order) => this.celebrate(order))),
  });
  /** Whether the page confirms the order. False for a made-up URL: the server finds no order for its id. */
  protected readonly isPlaced = computed(() => !whyFailed(this.order.error()).isInaccessible);
  /** Whether the page confirms the order by now: with its record or, after a failure, without. */
  protected readonly isConfirmed = computed(
    () => this.order.hasValue() || (this.order.error() !== undefined && this.isPlaced()),
  );
  protected readonly isDelivery = computed(() => !this.order.value()?.is_pickup);
  protected readonly saved = computed(() => {
    const { extra_data, discount_amount } = this.order.value()!;
    return Number(extra_data?.savings ?? 0) - Number(discount_amount ?? 0);
  });

  /** The total that the customer saw when they ordered. */
  private readonly shownTotal = signal<number | undefined>(undefined);
  /** The order's total if it differs from `shownTotal`. */
  protected readonly newTotal = computed(() => {
    const total = Number(this.order.value()!.total);
    return total === (this.shownTotal() ?? total) ? undefined : total;
  });

  /** Whether the app is on the phone's screen. */
  private readonly isAppVisible = toSignal(
    fromEvent(document, 'visibilitychange').pipe(
      startWith(undefined),
      map(() => document.visibilityState === 'visible'),
    ),
  );
  /** Whether the customer can see the confirmation. */
  protected readonly isInView = computed(
    () => this.isConfirmed() && this.isAppVisible() && !this.start.isLoadingShown(),
  );

  constructor() {
    effect((onCleanup) => {
      if (!this.isInView()) return;
      const timer = setTimeout(() => this.isHere() && this.endWait(), SEEN_MS);
      onCleanup(() => clearTimeout(timer));
    });
    const backButton = inject(PhoneApp).onBackButton(BACK_BUTTON_PRIORITY.ownWay, () => void this.goBack());
    inject(DestroyRef).onDestroy(() => backButton.unsubscribe());
  }

  ngOnInit(): void {
    this.shownTotal.set(this.cart.totalAskedFor(this.id()));
  }

  /** From now on, the app doesn't show the order again by itself. */
  protected endWait(): void {
    this.cart.endWaitForOrder(this.id());
  }

  private celebrate(order: OrderModel): void {
    void this.haptics.notify('success');
    const lines = order.lines ?? [];
    const brand = order.extra_payment_data?.credit_card_brand;
    this.analytics.pixelEvent('Purchase', {
      currency: 'BRL',
      value: order.total,
      subtotal: order.subtotal,
      content_type: 'product',
      contents: lines.map(({ product_sku, product_unit_type, product_weight, quantity }) => ({
        id: product_sku,
        quantity: isPricedByKilo({ unit_type: product_unit_type })
          ? Number(product_weight) * Number(quantity)
          : quantity,
      })),
      num_items: lines.length,
      shipping_method: order.shipping_method?.name,
      shipping_price: order.shipping_price,
      payment_method: order.payment_method?.payment_type,
      ...(brand && { credit_card_brand: brand }),
    });
    this.analytics.firebasePlacedOrder(order);
  }

  private async goBack(): Promise<void> {
    if (await this.dialogs.withdraw()) return;
    if (this.isInView()) this.endWait();
    await this.follow();
  }

  /** Opens the order's details, once the order is loaded. */
  protected async follow(): Promise<void> {
    if (!this.order.hasValue()) return;
    await this.navigation.navigateRoot(['/cdash/order-details', this.order.value().id], {
      animationDirection: 'forward',
      replaceUrl: true,
    });
  }
}
