import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChildren,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonReorder } from '@ionic/angular/ion-reorder';
import { IonReorderGroup } from '@ionic/angular/ion-reorder-group';
import { NavController } from '@ionic/angular/nav-controller';
import { pathSegment, whyFailed } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import type { BoxKind } from '@qov/plugins/store';
import { reorderThree } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';
import { Dialogs, LoadedComponent, oneAtATime, wordsOf } from '../../../../kit';
import { BoxCountsComponent, orderBoxes, StaffHeaderComponent } from '../../shared';
import { deviceLocation, orderPoints } from '../order-points';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { legsOf, totalDistance } from '../services/places';
import { StopComponent } from '../stop.component';

const LIST = '/staff/delivery/delivery-list';

/** Here the driver arranges the stops and checks that every box is in the van, before the run starts. */
@Component({
  selector: 'market-collector-delivery-route',
  imports: [
    BoxCountsComponent,
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonIcon,
    IonReorder,
    IonReorderGroup,
    LoadedComponent,
    StaffHeaderComponent,
    StopComponent,
  ],
  templateUrl: './delivery-route.page.html',
  styleUrl: './delivery-route.page.css',
})
export class DeliveryRoutePage {
  private readonly store = inject(BrevaneDataStore);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly injector = inject(Injector);
  protected readonly helper = inject(DeliveryHelperService);
  private readonly handles = viewChildren(IonReorder, { read: ElementRef<HTMLElement> });

  private readonly orders = computed(() => this.helper.ordersToDeliver.flatMap(({ order }) => order ?? []));
  private readonly points = orderPoints(this.orders);
  private readonly devicePin = deviceLocation(() => this.helper.deliveryList);
  protected readonly icons = { reorderThree };
  protected readonly boxes = orderBoxes(this.orders);

  protected readonly distances = computed(() =>
    legsOf(
      this.helper.ordersToDeliver.map(({ order }) => order?.shipping_address?.id),
      this.points(),
      this.devicePin(),
    ),
  );
  protected readonly totalDistance = computed(() => totalDistance(this.distances()));
  protected readonly totalBoxes = computed(() => {
    const counts = this.orders().flatMap(({ id }) => this.boxes().get(id) ?? []);
    const sum = (kind: BoxKind) => counts.reduce((total, one) => total + one[kind], 0);
    return { regular: sum('regular'), frozen: sum('frozen'), fragile: sum('fragile') };
  });

  /** The ids of the orders whose boxes are in the van. */
  protected readonly loaded = signal<ReadonlySet<string>>(new Set());
  protected readonly isChecked = computed(() => this.orders().every(({ id }) => this.loaded().has(id)));

  protected check(id: string, isLoaded: boolean): void {
    this.loaded.update((ids) => new Set(isLoaded ? [...ids, id] : [...ids].filter((one) => one !== id)));
  }

  protected doReorder({
    detail,
  }: CustomEvent<{ from: number; to: number; complete(keep: boolean): unknown }>): void {
    // Angular draws the new sequence of stops, so Ionic must first put the dragged row back.
    detail.complete(false);
    this.move(detail.from, detail.to);
  }

  /** Moves a stop by the keyboard. The focus follows the stop. */
  protected moveByKey(event: Event, from: number, to: number): void {
    event.preventDefault();
    if (to < 0 || to >= this.helper.ordersToDeliver.length) return;
    this.move(from, to);
    afterNextRender(() => this.handles()[to]?.nativeElement.focus(), { injector: this.injector });
  }

  private move(from: number, to: number): void {
    const stops = [...this.helper.ordersToDeliver];
    stops.splice(to, 0, ...stops.splice(from, 1));
    this.helper.arrange(stops);
  }

  protected readonly go = oneAtATime(async () => {
    await this.dialogs.during('Confirmando entregas', () => this.helper.updateDeliveryList());
    if (await this.helper.removeCancelledOrders()) {
      if (!this.helper.ordersToDeliver.length) await this.navigation.navigateBack(LIST, { replaceUrl: true });
      return;
    }
    const run = this.helper.deliveryList!;
    const failure = await this.dialogs.during('Confirmando entregas', () => this.start());
    if (!failure) {
      // A run that has begun can no longer be arranged, so "back" must not lead here.
      await this.navigation.navigateForward('/staff/delivery/delivery-journey', { replaceUrl: true });
      // An order may have been cancelled since the check above, or the check may have failed.
      await this.helper.tellLeftOutOrders(run);
      return;
    }
    await this.dialogs.tell('Erro', reasonOf(failure));
    await this.navigation.navigateBack('/staff/dashboard', { replaceUrl: true });
  });

  /** Resolves to the failure, or to undefined once the run has begun. */
  private async start(): Promise<unknown> {
    const run = this.helper.deliveryList!;
    const attributes = {
      deliveryman_assigned: this.helper.getUser()?.id,
      deliveries: this.helper.ordersToDeliver.map(({ id }, position) => ({ id, position })),
    };
    try {
      await firstValueFrom(
        this.store.httppost(
          `/api/store/delivery/${pathSegment(run.id)}/start_deliveries/`,
          { data: { type: 'Delivery', attributes } },
          { headers: { 'Content-Type': 'application/vnd.api+json' } },
        ),
      );
      // The list must lead back to the journey even if the run can't be read again at once.
      run.status = 'in_progress';
      return undefined;
    } catch (failure) {
      // The run may have begun all the same, if only the answer to this try or an earlier one was lost.
      const now = await this.helper.updateDeliveryList();
      // The server ends a run at once if all its orders were cancelled.
      return now?.status === 'in_progress' || now?.status === 'complete' ? undefined : failure;
    }
  }
}

function reasonOf(failure: unknown): string {
  if (!whyFailed(failure).errors.length) return 'Erro ao iniciar a lista';
  return wordsOf(failure) || 'Ocorreu um erro, por favor tente novamente.';
}
