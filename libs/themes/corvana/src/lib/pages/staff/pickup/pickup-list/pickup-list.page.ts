/*
 * Lists the orders ready for pickup, with their payment state and a filter by store. Choosing a
 * store changes the query, which reloads the queue. Each change of the shown orders starts two
 * side requests: the payment state of orders not asked about yet, and the names of stores not
 * known yet. Store names only accumulate, so filtering by one store does not remove the others
 * from the choice.
 */
import { Component, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { NavController } from '@ionic/angular/nav-controller';
import { BrevaneDataStore } from '@qov/core/services';
import { StorePaymentService, WarehouseModel, type OrderModel } from '@qov/plugins/store';
import { chevronDown } from 'ionicons/icons';
import { from, map } from 'rxjs';
import { LoadedComponent, MoreComponent, PullToRefreshComponent } from '../../../../kit';
import {
  factsByOrder,
  OrderNameComponent,
  orderQueue,
  SlotLineComponent,
  StaffHeaderComponent,
} from '../../shared';

const READ = {
  fields:
    'user,user.name,status,id,shipping_method_extra_data,order_num,created,shipping_address,warehouse,booking_slot',
  include: 'user,shipping_address,warehouse,booking_slot',
};

/**
 * The third value means that the lookup failed, which says nothing about whether the order is
 * paid.
 */
type PaidState = 'Pago' | 'Não Pago' | 'Não encontrada';

/** The orders that wait at the counter to be fetched. */
@Component({
  selector: 'qov-pickup-list',
  imports: [
    IonContent,
    IonSelect,
    IonSelectOption,
    LoadedComponent,
    MoreComponent,
    OrderNameComponent,
    PullToRefreshComponent,
    SlotLineComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './pickup-list.page.html',
  styleUrls: ['../../shared/order-rows.css', './pickup-list.page.css'],
})
export class PickupListPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly payments = inject(StorePaymentService);
  private readonly navigation = inject(NavController);
  private readonly page = inject(DestroyRef);

  protected readonly selectedWarehouseId = signal<string | undefined>(undefined);
  /** The stores of the orders seen so far: those that the filter offers. */
  protected readonly warehouses = signal<readonly WarehouseModel[]>([]);

  protected readonly ordersList = orderQueue({
    step: 'awaiting_pickup',
    // Reading the signal here makes the query depend on it. With store '7' the filter is `{
    // warehouse__id: '7' }`, to which the queue adds the step; without a store there is no filter
    // key at all.
    query: () => {
      const warehouse__id = this.selectedWarehouseId();
      return { ...READ, ...(warehouse__id && { filter: { warehouse__id } }) };
    },
  });
  /** Whether each order is paid, by order id. */
  protected readonly statusArray = factsByOrder(this.ordersList.value, (order) =>
    from(this.orderStatus(order)).pipe(map((status) => [order.id, status])),
  );

  protected readonly chevron = chevronDown;

  constructor() {
    // `untracked` matters because the method reads `warehouses`, which its own answer updates.
    // Tracked, a store that the server leaves out of its answer would be requested again and
    // again.
    effect(() => {
      const orders = this.ordersList.value();
      untracked(() => this.loadAndAppendWarehouses(orders));
    });
  }

  protected readonly doRefresh = () => this.ordersList.refresh();

  /**
   * Turns a failure into a value instead of rejecting: `factsByOrder` asks only once per order
   * object and has no error handler.
   */
  private async orderStatus(order: OrderModel): Promise<PaidState> {
    try {
      const last = await this.payments.getLastTransaction(order);
      // An order without any transaction also counts as 'Não Pago'.
      return last?.status === 'success' ? 'Pago' : 'Não Pago';
    } catch {
      return 'Não encontrada';
    }
  }

  private loadAndAppendWarehouses(orders: readonly OrderModel[]): void {
    // Orders without a store add nothing, and duplicates collapse. For stores 3, 3, none and 5,
    // with 3 already known, only 5 is requested.
    const missing = new Set(orders.flatMap(({ warehouse }) => warehouse?.id ?? []));
    for (const { id } of this.warehouses()) missing.delete(id);
    if (!missing.size) return;
    this.store
      .findAllPages2(WarehouseModel, { fields: 'id,name', filter: { id__in: [...missing].join(',') } })
      .pipe(takeUntilDestroyed(this.page))
      .subscribe({
        // Checks the ids again at the time of the answer, since an overlapping request may have
        // added the same store meanwhile.
        next: (answer) =>
          this.warehouses.update((known) => {
            const ids = new Set(known.map(({ id }) => id));
            return [...known, ...answer.getModels().filter(({ id }) => !ids.has(id))];
          }),
        // The next time that the list changes, the missing stores are requested again.
        error: console.error,
      });
  }

  protected filterWarehouse(id: string): void {
    // An empty choice becomes undefined, which removes the filter.
    this.selectedWarehouseId.set(id || undefined);
  }

  protected goToPickup({ id }: OrderModel): void {
    void this.navigation.navigateForward(['/staff/pickup/pickup-confirmation', id]);
  }
}
