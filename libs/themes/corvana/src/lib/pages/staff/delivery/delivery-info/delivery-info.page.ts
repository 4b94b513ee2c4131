/*
 * Shows one order that the list page has left in the helper, with its boxes, its place on the map
 * and the distance from the device. The order is read once, when the page is created, and without
 * one the page leads straight back to the list. Choosing the order passes it to the helper, which
 * changes the run.
 */
import { Component, computed, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';
import type { OrderModel } from '@qov/plugins/store';
import { LoadingPageComponent } from '../../../../components/loading-page/loading-page.component';
import { BoxCountsComponent, orderBoxes, StaffHeaderComponent } from '../../shared';
import { CustomerCardComponent } from '../customer-card.component';
import { DeliveryMapComponent } from '../delivery-map.component';
import { deviceLocation, orderPoints } from '../order-points';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { wayBetween, type Point } from '../services/places';

const LIST = '/staff/delivery/delivery-list';
/**
 * The pin of an order without an address. An undefined pin would mean that the coordinates are
 * still loading.
 */
const NOWHERE: Point = { lat: 0, lng: 0 };

/** The details of an order that waits for a driver, who can add it to the run here. */
@Component({
  selector: 'market-collector-delivery-info',
  imports: [
    BoxCountsComponent,
    CustomerCardComponent,
    DeliveryMapComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadingPageComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './delivery-info.page.html',
  styleUrl: './delivery-info.page.css',
})
export class DeliveryInfoPage implements OnInit, OnDestroy {
  private readonly navigation = inject(NavController);
  protected readonly helper = inject(DeliveryHelperService);

  protected readonly order = this.helper.orderToInfo;
  /**
   * The helpers for points and boxes take lists, so the one order becomes a list of one, or an
   * empty list without it.
   */
  private readonly orders: OrderModel[] = this.order ? [this.order] : [];
  private readonly points = orderPoints(() => this.orders);
  private readonly allBoxes = orderBoxes(() => this.orders);

  /**
   * The `!` holds only while there is an order: without one, reading this signal throws.
   */
  protected readonly boxes = computed(() => this.allBoxes().get(this.order!.id));
  /** The coordinates of the order's address; undefined until they have loaded. */
  protected readonly pin = computed(() => {
    const address = this.order?.shipping_address;
    return address ? this.points().get(address.id) : NOWHERE;
  });
  protected readonly devicePin = deviceLocation();
  protected readonly distance = computed(() => {
    // Until both the device's position and the pin are known, the result is '0 m'.
    const [device, pin] = [this.devicePin(), this.pin()];
    return device && pin ? wayBetween(device, pin) : '0 m';
  });

  ngOnInit(): void {
    if (!this.order) void this.navigation.navigateBack(LIST, { replaceUrl: true });
  }

  /**
   * A later visit must not find the order of this one. The page's own `order` field keeps its
   * value.
   */
  ngOnDestroy(): void {
    this.helper.orderToInfo = null;
  }

  /** Goes back before the change is saved: the list shows its progress and outcome. */
  protected selectOrder(): void {
    void this.helper.addOrRemoveOrdersToDeliver(this.order!);
    void this.navigation.navigateBack(LIST, { replaceUrl: true });
  }
}
