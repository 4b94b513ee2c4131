/*
 * Lets a packer pick an order to pack, from a shared queue or from the orders already assigned to
 * them. The queue reads the orders of the packing step and hides those with a packer, while the
 * second list asks the server for the packer's own. `lists` joins the errors of both into one
 * loading state for the page. A chosen order goes through `goToPickup`, which saves the packer on
 * an unassigned order by way of `take` before it navigates.
 */
import { Component, effect, inject, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { OrderModel } from '@qov/plugins/store';
import { switchMap } from 'rxjs';
import {
  customerId,
  Dialogs,
  LoadedComponent,
  MoreComponent,
  oneAtATime,
  pagedList,
  pageVisits,
  presence,
  PullToRefreshComponent,
  type Loadable,
} from '../../../../kit';
import {
  CANCELLED,
  isRefusedAsCancelled,
  OrderNameComponent,
  orderQueue,
  OrderSteps,
  OwnOrdersComponent,
  SlotLineComponent,
  StaffHeaderComponent,
} from '../../shared';
import { Packers } from '../packers.service';

/**
 * Used by both lists. `packer_assigned` has to be among the fields, because the queue's filter and
 * `goToPickup` both decide by it.
 */
const READ = {
  fields:
    'user,user.name,status,id,shipping_method_extra_data,order_num,created,shipping_address,booking_slot,remote_id,packer_assigned',
  include: 'user,shipping_address,booking_slot',
};

/** The orders that wait to be packed, and those that the packer has begun. */
@Component({
  selector: 'qov-packing-list',
  imports: [
    IonContent,
    LoadedComponent,
    MoreComponent,
    OrderNameComponent,
    OwnOrdersComponent,
    PullToRefreshComponent,
    SlotLineComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './packing-list.page.html',
  styleUrl: '../../shared/order-rows.css',
})
export class PackingListPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly steps = inject(OrderSteps);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly packers = inject(Packers);
  private readonly settings = inject(QOVConfig).storeSettings;
  private readonly packer = customerId();
  private readonly isHere = presence();

  protected readonly ordersList = orderQueue({
    step: 'packing_fulfillment',
    query: () => READ,
    // Applied after loading, so a page of ten orders may show fewer, or none; `orderQueue` then
    // loads the next page by itself.
    isWaiting: ({ packer_assigned }) => !packer_assigned,
  });
  protected readonly myOrdersList = pagedList({
    params: this.packer,
    // The filter needs the id of the step, so the step is looked up before each page of orders.
    read: (number, packer_assigned: string) =>
      this.steps.find('packing_fulfillment').pipe(
        switchMap(({ id }) =>
          this.store.findAll(OrderModel, {
            ...READ,
            filter: { step__id__in: id, packer_assigned },
            page: { size: 10, number },
          }),
        ),
      ),
  });
  /** Fails together with the packer's own orders: without seeing them the packer would begin another one. */
  protected readonly lists: Loadable<OrderModel[]> = {
    hasValue: () => this.ordersList.hasValue() && !this.myOrdersList.error(),
    value: () => this.ordersList.value(),
    error: () => this.ordersList.error() ?? this.myOrdersList.error(),
    reload: () => this.doRefresh(),
  };

  constructor() {
    const visits = pageVisits();
    // Only return visits refresh here, as the queue does for itself. `untracked` keeps signals
    // that `refresh` reads from triggering the effect.
    effect(() => {
      if (visits() > 1) untracked(() => void this.myOrdersList.refresh());
    });
  }

  /**
   * The packer's own list is asked again only if it has failed; otherwise just the queue is
   * reloaded.
   */
  protected readonly doRefresh = () =>
    Promise.all([this.ordersList.refresh(), this.myOrdersList.error() && this.myOrdersList.more()]);

  /** Opens an order. If nobody packs it yet, it is first assigned to the packer. */
  protected readonly goToPickup = oneAtATime(async (order: OrderModel) => {
    // Undefined until the user service has emitted; until then a tap does nothing.
    const user = this.packers.user();
    if (!user) return;
    if (!order.packer_assigned) {
      if (!(await this.take(order, user))) return;
    } else if (order.packer_assigned.id !== user.id) {
      await this.packers.tellTaken();
      return;
    }
    // Taking the order waits for the server, so presence is checked after it, just before
    // navigating.
    if (this.isHere()) await this.navigation.navigateForward(['/staff/packing/box-order', order.id]);
  });

  private async take(order: OrderModel, user: UserModel): Promise<boolean> {
    if (!this.settings()?.allow_pick_packing) {
      await this.dialogs.tell(
        'Atenção',
        'Ação não autorizada, aguarde seu supervisor designar um pedido para você.',
      );
      return false;
    }
    // `save` gets no arguments, so the packer must be set on the record first.
    order.packer_assigned = user;
    try {
      await this.dialogs.during('Salvando Empacotador', () => order.save());
      return true;
    } catch (failure) {
      // Without this the record would still name this user as packer, and the next tap would skip
      // `take` and open an order that was never assigned.
      order.discardChanges();
      // Cancellation is ruled out first, so that only one message appears. The queue is reloaded
      // only if another packer has the order.
      if (await isRefusedAsCancelled(failure, order, this.store))
        await this.dialogs.tell('Atenção', CANCELLED);
      else if (await this.packers.tellFailure(order.id, failure)) void this.ordersList.refresh();
      return false;
    }
  }
}
