/*
 * Keeps two separate lists of the customer's orders, split by status, and refreshes them with one
 * gesture. Both come from the same query, which differs only in the states it asks for. An order
 * moves from one list to the other when its status does, once the lists are read again.
 */
import { Component, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { OrderModel, type OrderState } from '@qov/plugins/store';
import { OrderCardA1Component } from '../../../components/cdash/order-card-a1/order-card-a1.component';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import { LoadedComponent, MoreComponent, ownList, PullToRefreshComponent } from '../../../kit';

/**
 * Together with ENDED this decides what the page can show: an order whose state is in neither list
 * appears in neither, and a state in both would show its order twice.
 */
const IN_PROGRESS: OrderState[] = [
  'draft',
  'awaiting_payment',
  'awaiting_fulfillment',
  'awaiting_shipment',
  'awaiting_pickup',
  'partially_shipped',
  'shipped',
  'manual_verification',
  'disputed',
];
const ENDED: OrderState[] = ['completed', 'cancelled', 'refunded', 'partially_refunded'];

/** The customer's orders, those in progress and those that have ended. */
@Component({
  selector: 'market-my-orders',
  imports: [
    HeaderA1Component,
    IonButton,
    IonContent,
    IonHeader,
    IonLabel,
    IonRouterLink,
    IonSegment,
    IonSegmentButton,
    LoadedComponent,
    MoreComponent,
    OrderCardA1Component,
    PullToRefreshComponent,
    RouterLink,
  ],
  templateUrl: './my-orders.page.html',
  styleUrl: './my-orders.page.css',
})
export class MyOrdersPage {
  protected readonly inProgress = ordersIn(IN_PROGRESS);
  protected readonly ended = ordersIn(ENDED);
  protected readonly isHistory = signal(false);
  /**
   * Passes the second list along, so that one call concerns both, whatever isHistory says.
   */
  protected readonly onRefreshContent = () => this.inProgress.refresh(this.ended);
}

/**
 * The states go to the server as one text, for ENDED
 * "completed,cancelled,refunded,partially_refunded". The highest id comes first, in pages of 10.
 * An order card can rely on no more than the fields named here.
 */
function ordersIn(states: OrderState[]) {
  return ownList(OrderModel, (user) => ({
    fields: 'id,order_num,status,total,created',
    filter: { user, status__in: states.join(',') },
    sort: '-id',
    page: { size: 10 },
  }));
}
