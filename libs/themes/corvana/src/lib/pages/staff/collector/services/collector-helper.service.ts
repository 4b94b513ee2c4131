import { inject, Injectable, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import { AuthUserService, BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import {
  OrderLineModel,
  OrderModel,
  productsByBarcode,
  type OrderStepModel,
  type ProductModel,
} from '@qov/plugins/store';
import { firstValueFrom, forkJoin, map, switchMap, tap, type Observable } from 'rxjs';
import { Dialogs, Failures } from '../../../../kit';
import { CANCELLED, isCancelled, OrderSteps, release } from '../../shared';

const LIST = '/staff/collector/order-list';

/** Which of an order's lines a page shows: those to pick, those with a problem, those picked. */
export type LineFilter = 'collect' | 'missing' | 'ok';

/** Neither picked, replaced nor removed from the order: a product that was not found still waits for a decision. */
export const isOpen = ({ product_id, collected, replaced, cancelled }: OrderLineModel) =>
  // A discount is a line, too, and nobody picks it.
  Boolean(product_id) && !collected && !replaced && !cancelled;

/** Shared by the collector's pages: the checks and changes of orders, and the values that one page sets for another. */
@Injectable({ providedIn: 'root' })
export class CollectorHelperService {
  private readonly store = inject(BrevaneDataStore);
  private readonly steps = inject(OrderSteps);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly navigation = inject(NavController);

  readonly user = toSignal(inject(AuthUserService).userChanges);
  readonly myOrders = signal<readonly OrderModel[]>([]);
  /** The lines of the order that was opened last. No screen reads them. */
  orderLines: OrderLineModel[] = [];
  /** The line whose picked quantity was saved last, for the list that it belongs to. */
  pickedLine?: OrderLineModel;
  /** The list to which a line's page leads back. */
  item_function?: LineFilter;
  /** The ids of the lines that were added on this phone, which no customer has ordered. */
  readonly addedLines = new Set<string>();
  /** The quantity just found, for the line's page that opens next: units, or kilograms of weighed products. */
  quantity_fulfilled = 0;

  /** Whether the collector has an unfinished order, and so may not take another. */
  userHasOrders({ id }: UserModel): Observable<boolean> {
    const steps = [this.steps.find('processing_fulfillment'), this.steps.find('pending_fulfillment')];
    return forkJoin(steps).pipe(
      switchMap((found) =>
        this.store.findAll(OrderModel, {
          fields: 'id,collector_assigned,status',
          include: 'collector_assigned',
          filter: { collector_assigned__id: id, step__id__in: found.map((step) => step.id).join(',') },
        }),
      ),
      map((answer) => answer.getModels().some((order) => !isCancelled(order))),
    );
  }

  /**
   * Moves an order to `orderStep`. Without `force`, resolves to false if the order still has an open line.
   * Rejects when the save fails, and leaves the order as it was.
   */
  async finishOrder(order: OrderModel, orderStep: OrderStepModel, force = false): Promise<boolean> {
    if (!force && order.lines?.some(isOpen)) return false;
    order.step = orderStep;
    try {
      await firstValueFrom(order.save());
    } catch (failure) {
      order.discardChanges();
      throw failure;
    }
    this.myOrders.set([]);
    return true;
  }

  /**
   * Finds a product by its barcode, which the caller has padded with zeros to 13 characters. Its prices are those of
   * the given warehouse.
   */
  loadProductByBarcode(barcode: string, warehouse?: string): Observable<ProductModel | undefined> {
    return productsByBarcode(this.store, barcode, warehouse).pipe(map(([product]) => product));
  }

  /** Adds a product to an order, in place of the line `replaces` where there is one. */
  addProductToOrder(
    product: ProductModel,
    order: OrderModel,
    qty = 1,
    replaces?: OrderLineModel,
  ): Observable<OrderLineModel> {
    const line = this.store.createRecord(OrderLineModel, {
      product,
      order,
      product_name: product.name,
      product_sku: product.sku,
      is_shipping_required: false,
      quantity: qty,
      quantity_fulfilled: 0,
      unit_cost: product.cost ?? 0,
      unit_base_price: product.base_price ?? 0,
      unit_price: product.price ?? 0,
      total_weight: product.weight ? (Number(product.weight) * qty).toFixed(3) : '0.0',
      tax_rate: 0,
      ...(replaces && { replaces: replaces.id }),
    });
    return line.save().pipe(tap(({ id }) => this.addedLines.add(id)));
  }

  /**
   * Whether the order is still the collector's: a supervisor may have reassigned it, or the customer cancelled it.
   * Tells the collector if not, and leads to the list.
   */
  async isThisMyOrder(orderId: string): Promise<boolean> {
    try {
      const order = await this.dialogs.during('Processando', () =>
        this.store.findRecord(OrderModel, orderId, {
          fields: 'collector_assigned,status',
          include: 'collector_assigned',
        }),
      );
      if (isCancelled(order)) void this.dialogs.tell('Atenção', CANCELLED).then(() => this.giveUp(order));
      else if (order.collector_assigned && order.collector_assigned.id === this.user()?.id) return true;
      else void this.collectorChangedAlert();
    } catch (failure) {
      void this.failures.tell(failure);
    }
    return false;
  }

  async collectorChangedAlert(): Promise<void> {
    await this.dialogs.tell(
      'Atenção.',
      'O separador desse pedido mudou, você não é mais o responsável por ele.',
    );
    await this.leave();
  }

  /** Takes a cancelled order off the collector, who has just read of it, and leads to the list. */
  async giveUp(order: OrderModel): Promise<void> {
    await release(order, 'collector_assigned', this.user(), this.dialogs);
    await this.leave();
  }

  private leave(): Promise<boolean> {
    return this.navigation.navigateBack(LIST, { replaceUrl: true });
  }

  /** Tells why a line was not saved, and leads to the order list if the collector may no longer change the order. */
  async tellUnsaved(failure: unknown): Promise<void> {
    await this.failures.tell(failure, { header: 'Erro' });
    if (whyFailed(failure).isInaccessible) await this.leave();
  }
}
