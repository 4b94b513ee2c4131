import { Component, effect, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { OrderModel, type OrderState } from '@qov/plugins/store';
import { forkJoin, map, retry, switchMap, tap } from 'rxjs';
import {
  customerId,
  LoadedComponent,
  loadOnVisit,
  MoreComponent,
  PullToRefreshComponent,
  type Loadable,
} from '../../../../kit';
import {
  bySlot,
  isCancelled,
  OrderNameComponent,
  orderQueue,
  OrderSteps,
  OwnOrdersComponent,
  SlotLineComponent,
  StaffHeaderComponent,
} from '../../shared';
import { CollectorHelperService } from '../services/collector-helper.service';

const READ = {
  fields:
    'user,user.name,status,step,id,order_num,collector_assigned,created,booking_slot,remote_id,total_lines',
  include: 'user,collector_assigned,booking_slot,step',
};

const STATES: Partial<Record<OrderState, string>> = {
  draft: 'Criado',
  awaiting_payment: 'Aguardando Pagamento',
  awaiting_fulfillment: 'Aguardando Separação',
  awaiting_pickup: 'Aguardando Retirada',
  partially_shipped: 'Parcialmente Enviado',
  completed: 'Completo',
  shipped: 'Enviado',
  cancelled: 'Cancelado',
  refunded: 'Estornado',
  disputed: 'Em Disputa',
  manual_verification: 'Verificação Manual',
  partially_refunded: 'Parcialmente Estornado',
};

/** The orders without a collector, and the signed-in collector's own orders. */
@Component({
  selector: 'market-collector-order-list',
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
  templateUrl: './order-list.page.html',
  styleUrl: './order-list.page.css',
})
export class OrderListPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly steps = inject(OrderSteps);
  private readonly navigation = inject(NavController);
  private readonly settings = inject(QOVConfig).storeSettings;
  private readonly helper = inject(CollectorHelperService);
  private readonly collector = customerId();

  protected readonly ordersList = orderQueue({
    step: 'pending_fulfillment',
    query: () => {
      const [collector, settings] = [this.collector(), this.settings()];
      if (!collector || !settings) return undefined;
      // Where supervisors assign the orders, this list is empty: assigned orders are among the collector's own.
      return { ...READ, filter: settings.allow_pick_collect ? {} : { collector_assigned: collector } };
    },
    isWaiting: ({ collector_assigned }) => !collector_assigned,
  });

  protected readonly myOrders = this.helper.myOrders;
  /** Loads the collector's own orders into `myOrders`. `waiting` is the id of the step of those not begun yet. */
  private readonly mine = loadOnVisit(() =>
    forkJoin([this.steps.find('processing_fulfillment'), this.steps.find('pending_fulfillment')]).pipe(
      switchMap(([begun, waiting]) =>
        this.store
          .findAll(OrderModel, {
            ...READ,
            filter: { step__id__in: `${begun.id},${waiting.id}`, collector_assigned: this.collector() },
            page: { size: 10, number: 1 },
          })
          .pipe(
            map((answer) => answer.getModels()),
            tap((orders) => this.myOrders.set(bySlot(orders.filter((order) => !isCancelled(order))))),
            map((orders) => ({ waiting: waiting.id, cancelled: orders.filter(isCancelled) })),
          ),
      ),
      retry(3),
    ),
  );
  protected readonly isBegun = ({ step }: OrderModel) =>
    !this.mine.hasValue() || step?.id !== this.mine.value().waiting;

  protected readonly doRefresh = () => Promise.all([this.ordersList.refresh(), this.mine.refresh()]);

  /**
   * The orders without a collector, and the collector's own ones that were cancelled, until they have read of it. Fails
   * together with the collector's own orders: without seeing them the collector would take another one.
   */
  protected readonly lists: Loadable<OrderModel[]> = {
    hasValue: () => this.ordersList.hasValue() && !this.mine.error(),
    value: () =>
      bySlot([...(this.mine.hasValue() ? this.mine.value().cancelled : []), ...this.ordersList.value()]),
    error: () => this.ordersList.error() ?? this.mine.error(),
    reload: () => this.doRefresh(),
  };

  constructor() {
    effect(() => {
      // Only when another collector signs in. At a new visit the orders stay until the answer arrives, so that none
      // vanishes while it is being tapped.
      this.collector();
      this.myOrders.set([]);
    });
  }

  protected getStatus({ status }: OrderModel): string | undefined {
    return STATES[status];
  }

  protected openModalOrder({ id }: OrderModel): void {
    void this.navigation.navigateForward(['/staff/collector/order-info', id]);
  }
}
