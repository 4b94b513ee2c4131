import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { OrderModel } from '@qov/plugins/store';
import { list, locationSharp, refresh } from 'ionicons/icons';
import { firstValueFrom, switchMap } from 'rxjs';
import {
  customerId,
  LoadedComponent,
  MoreComponent,
  oneAtATime,
  pageVisits,
  type Loadable,
} from '../../../../kit';
import {
  BoxCountsComponent,
  isCancelled,
  orderBoxes,
  orderQueue,
  OrderSteps,
  SlotLineComponent,
  StaffHeaderComponent,
} from '../../shared';
import { DeliveryAddressComponent } from '../delivery-address.component';
import { DeliveryMapComponent } from '../delivery-map.component';
import { deviceLocation, orderPoints } from '../order-points';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { markersOf } from '../services/places';
import type { Dot } from '../services/stops';

const READ = {
  fields:
    'user,user.name,status,id,order_num,shipping_method_extra_data,shipping_address,booking_slot,deliveryman_assigned',
  include: 'user,shipping_address,booking_slot,deliveryman_assigned',
};

const DOTS: Record<Dot, string> = {
  'dot-white': 'Fora do itinerário',
  'dot-yellow': 'No itinerário',
  'dot-green': 'Entregue',
  'dot-red': 'Com problema',
};

/** The orders that wait for a driver, on a map and as a list. The driver chooses those of the next run here. */
@Component({
  selector: 'market-delivery-list',
  // Focusable, to take over the focus when the footer disappears with the focused button.
  host: { tabindex: '-1' },
  imports: [
    BoxCountsComponent,
    DeliveryAddressComponent,
    DeliveryMapComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    LoadedComponent,
    MoreComponent,
    NgTemplateOutlet,
    SlotLineComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './delivery-list.page.html',
  styleUrl: './delivery-list.page.css',
})
export class DeliveryListPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly steps = inject(OrderSteps);
  private readonly navigation = inject(NavController);
  private readonly settings = inject(QOVConfig).storeSettings;
  private readonly driver = customerId();
  private readonly visits = pageVisits();
  protected readonly helper = inject(DeliveryHelperService);

  protected readonly icons = { list, locationSharp, refresh };
  /** Whether drivers choose their orders themselves. Otherwise a supervisor assigns them. */
  protected readonly allowPickDeliver = computed(() => Boolean(this.settings()?.allow_pick_deliver));
  /** While true, a tap on an order adds it to the run or removes it. */
  protected readonly listToggle = signal(false);

  protected readonly ordersList = orderQueue({
    step: 'pending_shipment',
    query: () => {
      const deliveryman_assigned = this.driver();
      if (!deliveryman_assigned || !this.settings()) return undefined;
      return { ...READ, filter: this.allowPickDeliver() ? {} : { deliveryman_assigned }, page: { size: 5 } };
    },
    sort: (orders) => orders,
  });
  /** Whether the run leads to the journey. Any other is planned and begun on the route page, also without stops. */
  protected readonly isBegun = computed(() => this.helper.deliveryList?.status === 'in_progress');
  /** Waits for the run, too: only with it can the list show which orders are in it. */
  protected readonly loaded: Loadable<OrderModel[]> = {
    hasValue: () => this.helper.run.hasValue() && this.ordersList.hasValue(),
    value: () => this.ordersList.value(),
    error: () => this.helper.run.error() ?? this.ordersList.error(),
    reload: () => {
      if (this.helper.run.error()) void this.updateRun();
      if (this.ordersList.error()) void this.ordersList.reload();
    },
  };
  /** The map stays while the list is loaded again. */
  protected readonly isMapShown = linkedSignal<boolean, boolean>({
    source: () => this.loaded.hasValue(),
    computation: (isLoaded, before) => isLoaded || Boolean(before?.value),
  });

  private readonly points = orderPoints(this.ordersList.value);
  protected readonly boxes = orderBoxes(this.ordersList.value);
  protected readonly markers = computed(() => markersOf(this.points()));
  protected readonly devicePin = deviceLocation(this.visits);

  constructor() {
    this.helper.orderToInfo = null;
    effect(() => {
      this.visits();
      untracked(() => void this.updateRun());
    });
  }

  private async updateRun(): Promise<void> {
    await this.helper.refresh();
    await this.helper.removeCancelledOrders();
    await this.loadMyOrders();
  }

  /** Adds to the run the orders that a supervisor has assigned to the driver. */
  private async loadMyOrders(): Promise<void> {
    if (this.helper.deliveryList?.status !== 'draft') return;
    const reading = this.steps.find('pending_shipment').pipe(
      switchMap(({ id }) =>
        this.store.findAllPages2(OrderModel, {
          ...READ,
          filter: { step__id__in: id, deliveryman_assigned: this.driver() },
        }),
      ),
    );
    const answer = await firstValueFrom(reading).catch(() => undefined);
    // The driver has started the run while the orders were loading.
    if (this.helper.areOrdersFixed()) return;
    const orders = (answer?.getModels() ?? []).filter((order) => !isCancelled(order));
    await Promise.all(orders.map((order) => this.helper.addOrRemoveOrdersToDeliver(order, true)));
  }

  protected readonly doRefresh = oneAtATime(async () => {
    this.points.set(new Map());
    this.boxes.set(new Map());
    void this.ordersList.refresh();
    await this.helper.refresh();
    // Orders that the driver has chosen leave the run; assigned ones are added again.
    if (!this.helper.areOrdersFixed()) await this.helper.cleanOrdersToDeliver();
    await this.loadMyOrders();
  });

  protected listToggleButton(): void {
    this.listToggle.update((isOn) => !isOn);
  }

  protected nameOf(dot: Dot): string {
    return DOTS[dot];
  }

  protected distance({ shipping_address: address }: OrderModel): string {
    if (!address) return 'não disp.';
    const marker = this.markers().find(({ id }) => id === address.id);
    return marker ? this.helper.distance(this.devicePin(), marker) : '';
  }

  protected openModalOrder(order: OrderModel): void {
    if (this.listToggle()) {
      void this.helper.addOrRemoveOrdersToDeliver(order);
      return;
    }
    this.helper.orderToInfo = order;
    void this.navigation.navigateForward('/staff/delivery/delivery-info');
  }

  protected addAll(): void {
    void this.helper.fillOrdersToDeliver(this.ordersList.value());
    this.listToggleButton();
  }

  protected removeAll(): void {
    void this.helper.cleanOrdersToDeliver();
    this.listToggleButton();
  }

  protected deliverOrders(): void {
    const next = this.isBegun() ? 'delivery-journey' : 'delivery-route';
    void this.navigation.navigateForward(`/staff/delivery/${next}`);
  }
}
