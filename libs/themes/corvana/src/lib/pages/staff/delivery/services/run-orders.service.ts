import { inject, Injectable, signal } from '@angular/core';
import { ErrorResponse } from '@qov/core/data';
import { BrevaneDataStore, untilAnswered, unlessRefused } from '@qov/core/services';
import { DeliveryLineModel, type DeliveryModel, type OrderModel } from '@qov/plugins/store';
import {
  catchError,
  EMPTY,
  firstValueFrom,
  map,
  switchMap,
  takeUntil,
  throwError,
  type Observable,
} from 'rxjs';
import { Dialogs, wordsOf } from '../../../../kit';
import { CANCELLED, isCancelled, isRefusedAsCancelled } from '../../shared';
import { DeliveryAlerts } from './delivery-alerts.service';
import { DriverRun } from './driver-run.service';
import { isArranged, stopOf } from './stops';

/** Why an order that is in a run already can't be added, in the server's words. */
const takenFailure = () => new ErrorResponse(400, [{ detail: 'Esse pedido já está em um itinerário.' }]);

/** A change to the run that failed, or whose answer was lost. */
interface FailedChange {
  order: OrderModel;
  failure: unknown;
  /** Whether the driver gets a message, unless the run turns out to contain the order. */
  isReported?: boolean;
}

/** The latest unfinished change of an order that is being added to the run or removed. */
interface PendingChange {
  order: OrderModel;
  outcome: Promise<unknown>;
}

/** Adds orders to the driver's run and removes them. Changes of the same order run one after the other. */
@Injectable({ providedIn: 'root' })
export class RunOrders {
  private readonly store = inject(BrevaneDataStore);
  private readonly run = inject(DriverRun);
  private readonly alerts = inject(DeliveryAlerts);
  private readonly dialogs = inject(Dialogs);
  /** The unfinished changes, by order id. */
  readonly changing = signal<ReadonlyMap<string, PendingChange>>(new Map());

  /**
   * Follows what the screen shows: an order outside the run is added, one in the run is removed or, with
   * `skipDelete`, left there.
   */
  async addOrRemove(order: OrderModel, skipDelete = false): Promise<void> {
    if (!this.mayChange()) return;
    const held = skipDelete ? undefined : stopOf(this.run.stops(), order);
    await this.change([order], () =>
      held ? this.removeFromRun(order, held) : this.addToRun(order, !skipDelete),
    );
  }

  async fill(orders: readonly OrderModel[]): Promise<void> {
    if (!this.mayChange()) return;
    await this.change(
      orders.filter((order) => order.shipping_address),
      (order) => this.addToRun(order),
    );
  }

  async clean(): Promise<void> {
    if (!this.mayChange()) return;
    const stops = this.run.stops();
    // Orders that are still being added are removed as well.
    const orders = [...stops, ...this.changing().values()].flatMap(({ order }) => order ?? []);
    this.run.setStops([]);
    await this.change([...new Map(orders.map((order) => [order.id, order])).values()], (order) =>
      this.removeFromRun(order, stopOf(stops, order)),
    );
  }

  /**
   * Takes cancelled orders out of a run that has not begun, and tells the driver, who may have their boxes in the van.
   * Resolves to whether there were any.
   */
  async removeCancelled(): Promise<boolean> {
    const stops = this.run.held()?.status === 'draft' ? this.run.stops() : [];
    const orders = stops.flatMap(({ order }) => (order && isCancelled(order) ? order : []));
    await this.change(orders, (order) => this.removeFromRun(order, stopOf(stops, order)));
    await this.tellCancelled(orders);
    return orders.length > 0;
  }

  /**
   * For a run that has just begun: tells the driver of the orders that were cancelled before. The server has ended their
   * stops, but their boxes are in the van.
   */
  async tellLeftOut(run: DeliveryModel): Promise<void> {
    const reading = this.store
      .findAllPages2(DeliveryLineModel, {
        filter: { delivery_list: run.id, status: 'problem' },
        include: 'order',
      })
      .pipe(untilAnswered(unlessRefused), takeUntil(this.run.driverChanges));
    const answer = await firstValueFrom(reading, { defaultValue: undefined });
    await this.tellCancelled((answer?.getModels() ?? []).flatMap(({ order }) => order ?? []));
  }

  private async tellCancelled(orders: readonly OrderModel[]): Promise<void> {
    for (const { order_num } of orders.filter(isCancelled))
      await this.dialogs.tell(`Pedido #${order_num}`, CANCELLED);
  }

  /**
   * Whether orders can be added and removed: only in a draft whose stops are not arranged yet. Tells the driver of
   * any other run.
   */
  private mayChange(): boolean {
    if (!this.run.hasValue()) return false;
    if (!this.run.areOrdersFixed() && !isArranged(this.run.stops())) return true;
    void this.alerts.listInProgressMsg();
    // The driver may have closed the run on another phone.
    void this.run.refresh();
    return false;
  }

  private async change(
    orders: readonly OrderModel[],
    work: (order: OrderModel) => Promise<FailedChange | undefined>,
  ): Promise<void> {
    const driver = this.run.user();
    const isSameDriver = () => this.run.user()?.id === driver?.id;
    const outcomes = orders.map((order) =>
      this.inTurn(order, async () => (isSameDriver() ? work(order) : undefined)),
    );
    const failed = (await Promise.all(outcomes)).filter((change) => change !== undefined);
    if (!failed.length || !isSameDriver()) return;
    for (const { failure } of failed) console.error(failure);
    // A change may have taken effect although its answer was lost: read the run as it is now.
    await this.run.update();
    const missing = failed.filter(({ order, isReported }) => isReported && !stopOf(this.run.stops(), order));
    // Takes cancelled orders out of the drivers' list.
    await Promise.all(missing.map(({ order, failure }) => isRefusedAsCancelled(failure, order, this.store)));
    await this.tellCancelled(missing.map(({ order }) => order));
    const other = missing.find(({ order }) => !isCancelled(order));
    if (other) await this.alerts.errorMessage(wordsOf(other.failure));
  }

  /** Runs the work after any earlier change of the same order has ended. */
  private async inTurn<T>(order: OrderModel, work: () => Promise<T>): Promise<T> {
    const before = this.changing().get(order.id);
    const outcome = before ? before.outcome.then(work) : work();
    const turn = { order, outcome };
    this.changing.update((turns) => new Map(turns).set(order.id, turn));
    await outcome;
    this.changing.update((turns) => new Map([...turns].filter(([, one]) => one !== turn)));
    return outcome;
  }

  /** `isTapped` is true for the one order that a driver has tapped: they read if another driver has it. */
  private async addToRun(order: OrderModel, isTapped = false): Promise<FailedChange | undefined> {
    let isReported = false;
    try {
      const stops = await firstValueFrom(this.findStops(order));
      isReported = !stops.length;
      const creating = stops.length
        ? undefined
        : firstValueFrom(this.saveNewDeliveryLine(order), { defaultValue: undefined });
      this.resetPosition();
      const stop = await creating;
      if (stop) this.run.add(stop);
      if (!stops.length || stopOf(this.run.stops(), order)) return undefined;
      // Counts as a failure, so that the run is read again: if the stop is in it, the phone then shows it.
      const isOwn = stops.some(this.isInThisRun);
      const failure = isOwn ? new Error(`Order ${order.id} is in the run already`) : takenFailure();
      return { order, failure, isReported: isTapped };
    } catch (failure) {
      return { order, failure, isReported };
    }
  }

  private async removeFromRun(
    order: OrderModel,
    held?: DeliveryLineModel,
  ): Promise<FailedChange | undefined> {
    try {
      const stop = (await firstValueFrom(this.findStops(order))).find(this.isInThisRun);
      const deleting = stop && firstValueFrom(this.store.deleteRecord(DeliveryLineModel, stop.id));
      this.resetPosition();
      await deleting;
      this.run.remove(order);
      return undefined;
    } catch (failure) {
      if (held) this.run.add(held);
      return { order, failure };
    }
  }

  private readonly isInThisRun = ({ delivery_list }: DeliveryLineModel) =>
    delivery_list?.id === this.run.held()?.id;

  /** The stops of an order in any driver's run, but for those that ended with a problem. */
  private findStops(order: OrderModel): Observable<DeliveryLineModel[]> {
    return this.store
      .findAll(DeliveryLineModel, {
        filter: { order_id: order.id, status__in: 'draft,assigned,in_progress,complete' },
      })
      .pipe(
        map((answer) => answer.getModels()),
        // After another driver has signed in, the next request would change the wrong run.
        takeUntil(this.run.driverChanges),
      );
  }

  /** Creates a stop for an order that has none. Emits nothing when the search for its stops fails. */
  saveNewDeliveryLine(order: OrderModel): Observable<DeliveryLineModel> {
    return this.findStops(order).pipe(
      catchError(() => EMPTY),
      switchMap((stops) =>
        stops.length
          ? throwError(takenFailure)
          : this.store
              .createRecord(DeliveryLineModel, { order, delivery_list: this.run.held(), status: 'draft' })
              .save({ include: 'order,delivery_list,order.shipping_address,order.user' }),
      ),
    );
  }

  private resetPosition(): void {
    const run = this.run.held();
    if (!run) return;
    run.position_index = 0;
    run.save().subscribe({ error: () => undefined });
  }
}
