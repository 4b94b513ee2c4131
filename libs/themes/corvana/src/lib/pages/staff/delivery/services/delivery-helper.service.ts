import { inject, Injectable } from '@angular/core';
import type { AddressModel } from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import type { DeliveryLineModel, DeliveryModel, OrderModel } from '@qov/plugins/store';
import type { Observable } from 'rxjs';
import type { Loadable } from '../../../../kit';
import { OrderBoxes, type BoxCounts } from '../../shared';
import { DeliveryAlerts } from './delivery-alerts.service';
import { DeliveryPlaces } from './delivery-places.service';
import { DriverRun } from './driver-run.service';
import { distance, type Point } from './places';
import { RunOrders } from './run-orders.service';
import { dotOf, isArranged, stopOf, type Dot } from './stops';

/** Shared by the driver's pages: the run, addresses and distances, and the values that one page sets for another. */
@Injectable({ providedIn: 'root' })
export class DeliveryHelperService {
  private readonly driverRun = inject(DriverRun);
  private readonly orders = inject(RunOrders);
  private readonly places = inject(DeliveryPlaces);

  /** The order that the list has set for the info page. */
  orderToInfo?: OrderModel | null;
  /** The stops that the journey has set for the confirmation page and the problem page. */
  lineToConfirm?: DeliveryLineModel | null;
  lineToReport?: DeliveryLineModel | null;

  /** For proof photos: sharp enough to be read, small enough for a bad network. */
  readonly cameraOptions = {
    quality: 30,
    targetWidth: 500,
    targetHeight: 500,
    correctOrientation: true,
    editable: 'no',
    saveToGallery: false,
  } as const;

  /** The run in `deliveryList` with its loading state, for `qov-loaded`. */
  readonly run: Loadable<DeliveryModel> = this.driverRun;

  constructor() {
    this.driverRun.driverChanges.subscribe(() => {
      this.orderToInfo = this.lineToConfirm = this.lineToReport = null;
    });
  }

  get deliveryList(): DeliveryModel | undefined {
    return this.driverRun.held();
  }

  /** The stops of the run in `deliveryList`. Templates that read them follow every change. */
  get ordersToDeliver(): readonly DeliveryLineModel[] {
    return this.driverRun.stops();
  }

  getUser(): UserModel | null {
    return this.driverRun.user();
  }

  startNewList = () => this.driverRun.startNew();

  /** Reads the run in `deliveryList` again. Resolves to undefined if there is none, and if the request fails. */
  updateDeliveryList = () => this.driverRun.update();
  /** Like `updateDeliveryList`, but without an open run there, finds the driver's or creates one. */
  refresh = () => this.driverRun.refresh();
  updateDeliveryLineStatus = () => this.driverRun.updateStatuses();

  /** Changes the sequence of the stops. */
  arrange(stops: readonly DeliveryLineModel[]): void {
    this.driverRun.setStops(stops);
  }

  /**
   * Removes an order that is in the run, unless `skipDelete` is set, and adds any other. Like all changes to the run,
   * resolves once the server has answered and the driver was told of any failure.
   */
  addOrRemoveOrdersToDeliver(order: OrderModel, skipDelete = false): Promise<void> {
    return this.orders.addOrRemove(order, skipDelete);
  }

  fillOrdersToDeliver(orders: readonly OrderModel[]): Promise<void> {
    return this.orders.fill(orders);
  }

  cleanOrdersToDeliver(): Promise<void> {
    return this.orders.clean();
  }

  removeCancelledOrders = () => this.orders.removeCancelled();
  tellLeftOutOrders = (run: DeliveryModel) => this.orders.tellLeftOut(run);

  /** Whether the order is being added to the run or removed from it. */
  isChanging({ id }: OrderModel): boolean {
    return this.orders.changing().has(id);
  }

  /** Whether the run is open, but no draft any more. It may have no stops. */
  areOrdersFixed(): boolean {
    return this.driverRun.areOrdersFixed();
  }

  isSelectedToDeliver(order?: OrderModel | null): boolean {
    return stopOf(this.ordersToDeliver, order) !== undefined;
  }

  getDotColour(order?: OrderModel | null): Dot {
    return dotOf(stopOf(this.ordersToDeliver, order));
  }

  /** The phone at the order's address, where that is not the customer's own. */
  getPhone(order?: OrderModel | null): string | false {
    const phone = order?.shipping_address?.phone;
    return phone && phone !== order.user?.phone ? phone : false;
  }

  getCoordinates(address?: AddressModel | null): Observable<Point> {
    return this.places.getCoordinates(address);
  }

  getDeviceLocation(): Promise<Point> {
    return this.places.getDeviceLocation();
  }

  distance = distance;

  // This app doesn't use the members below.

  private readonly boxes = inject(OrderBoxes);
  private readonly alerts = inject(DeliveryAlerts);

  readonly deliveryChanges: Observable<DeliveryModel> = this.driverRun.changes;

  allPositionsFilled(): boolean {
    return isArranged(this.ordersToDeliver);
  }

  setDelivery(run: DeliveryModel): void {
    this.driverRun.hold(run);
  }

  fetchDelivery = () => this.driverRun.find();

  saveNewDeliveryLine(order: OrderModel): Observable<DeliveryLineModel> {
    return this.orders.saveNewDeliveryLine(order);
  }

  /** The order's address as HTML, one part per line. */
  getAddr(order?: OrderModel | null): string {
    return order?.shipping_address?.full_label ?? 'Não Disp.';
  }

  getBoxes(order: OrderModel): Observable<BoxCounts> {
    return this.boxes.count(order);
  }

  listInProgressMsg(): Promise<void> {
    return this.alerts.listInProgressMsg();
  }

  errorMessage(message?: string | null): Promise<void> {
    return this.alerts.errorMessage(message);
  }
}
