import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore, QOVConfig } from '@qov/core/services';
import { OrderModel } from '@qov/plugins/store';
import { firstValueFrom, forkJoin, tap } from 'rxjs';
import { WidgetConnectionErrorComponent } from '../../../../components/widget-connection-error/widget-connection-error.component';
import { Dialogs, LoadedComponent, loadOnVisit, oneAtATime } from '../../../../kit';
import { cancellationCheck, isCancelled, OrderSteps, StaffHeaderComponent } from '../../shared';
import { lineView } from '../line-views';
import { CollectorHelperService, type LineFilter } from '../services/collector-helper.service';

/** A reason why a collector can't work on an order: header and message. */
type Obstacle = [header: string, message: string];

const TAKEN: Obstacle = ['Aviso', 'Esse pedido já possui um separador.'];
const BUSY: Obstacle = ['Aviso', 'Você já possui um pedido em separação.'];
const FORBIDDEN: Obstacle = [
  'Aviso',
  'Ação não autorizada, aguarde seu supervisor designar um pedido para você.',
];
const NOT_FULLY_COLLECTED: Obstacle = [
  'Atenção',
  'Alguns itens não foram coletados, substituídos ou cancelados.',
];
const FAILED: Obstacle = ['Erro', 'Ocorreu um erro, por favor tente novamente.'];

/** The progress of an order. Opening its lines assigns the order to the user, if it has no collector yet. */
@Component({
  selector: 'market-collector-order-info',
  imports: [
    IonButton,
    IonContent,
    IonFooter,
    IonRouterLink,
    LoadedComponent,
    RouterLink,
    StaffHeaderComponent,
    WidgetConnectionErrorComponent,
  ],
  templateUrl: './order-info.page.html',
  styleUrl: './order-info.page.css',
})
export class OrderInfoPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly steps = inject(OrderSteps);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);
  private readonly helper = inject(CollectorHelperService);
  protected readonly settings = inject(QOVConfig).storeSettings;

  /** From the route. */
  readonly id = input.required<string>();

  /** The order, and the order step `pending_fulfillment`: an order in that step has not been begun yet. */
  protected readonly loaded = loadOnVisit(
    () =>
      forkJoin({ order: this.loadData(this.id()), waiting: this.steps.find('pending_fulfillment') }).pipe(
        tap(({ order }) => (this.helper.orderLines = order.lines ?? [])),
      ),
    (_order, failure) => !whyFailed(failure).isInaccessible,
  );
  protected readonly order = computed(() => this.loaded.value().order);

  protected readonly itemsLeft = this.countLines('collect');
  protected readonly itemsMissing = this.countLines('missing');
  protected readonly itemsOK = this.countLines('ok');

  constructor() {
    cancellationCheck(
      () => (this.loaded.hasValue() ? this.order() : undefined),
      () => this.helper.giveUp(this.order()),
    );
  }

  private loadData(id: string) {
    return this.store.findRecord(OrderModel, id, {
      fields:
        'user,id,order_num,collector_assigned,remote_id,lines,lines.quantity_fulfilled,lines.quantity,' +
        'lines.not_found,lines.cancelled,lines.collected,step,step.id,status',
      include: 'user,lines,collector_assigned,step',
    });
  }

  /** Leaves out discounts: they are lines without a product. */
  private countLines(filter: LineFilter) {
    const { shows } = lineView(filter);
    return computed(() => (this.order().lines ?? []).filter((line) => line.product_id && shows(line)).length);
  }

  protected readonly openModalItems = oneAtATime(async (filter: LineFilter) => {
    const obstacle = await this.begin();
    // The answer to the last request may have told of it: then `cancellationCheck` has the message.
    if (isCancelled(this.order())) return;
    if (obstacle) await this.dialogs.tell(...obstacle);
    else await this.goToItens(filter);
  });

  private async goToItens(filter: LineFilter): Promise<void> {
    await this.navigation.navigateForward(['/staff/collector/order-items', this.order().id, filter]);
  }

  private hasOtherCollector(): boolean {
    const { collector_assigned } = this.order();
    return !!collector_assigned && collector_assigned.id !== this.helper.user()?.id;
  }

  private isBegun(): boolean {
    const { order, waiting } = this.loaded.value();
    return !!order.collector_assigned && !this.hasOtherCollector() && order.step?.id !== waiting.id;
  }

  /** Assigns the order to the collector, if needed, and moves it to the next step. Resolves to what prevents it. */
  private async begin(): Promise<Obstacle | undefined> {
    if (this.isBegun()) return undefined;
    if (this.hasOtherCollector()) return TAKEN;
    const isMine = Boolean(this.order().collector_assigned);
    if (!isMine && !this.settings()?.allow_pick_collect) return FORBIDDEN;
    return this.dialogs.during(isMine ? 'Atualizando...' : 'Designando Separador...', async () => {
      const obstacle = await this.take();
      if (!obstacle) return undefined;
      // Another collector was faster, or the answer to an earlier tap was lost.
      await this.loaded.refresh();
      if (this.hasOtherCollector()) return TAKEN;
      return this.isBegun() ? undefined : obstacle;
    });
  }

  private async take(): Promise<Obstacle | undefined> {
    const order = this.order();
    const user = this.helper.user()!;
    try {
      if (!order.collector_assigned) {
        if (await firstValueFrom(this.helper.userHasOrders(user))) return BUSY;
        order.collector_assigned = user;
      }
      order.step = await firstValueFrom(this.steps.find('processing_fulfillment'));
      await firstValueFrom(order.save());
      return undefined;
    } catch {
      order.discardChanges();
      return FAILED;
    }
  }

  protected readonly finishOrder = oneAtATime(async () => {
    const { id, step: before } = this.order();
    if (!(await this.helper.isThisMyOrder(id))) return;
    const obstacle = await this.dialogs.during('Confirmando Pedido', async () => {
      // The answer with the line that was picked last may still be on its way.
      await this.loaded.refresh();
      try {
        const step = await firstValueFrom(this.steps.find('finished_fulfillment'));
        const force = !this.settings()?.allow_order_changes;
        const isFinished = await this.helper.finishOrder(this.order(), step, force);
        return isFinished ? undefined : NOT_FULLY_COLLECTED;
      } catch {
        await this.loaded.refresh();
        if (this.hasOtherCollector()) return TAKEN;
        // If the order is in another step now, the save succeeded and only its answer was lost.
        return this.order().step?.id === before?.id ? FAILED : undefined;
      }
    });
    if (isCancelled(this.order())) return;
    if (obstacle) await this.dialogs.tell(...obstacle);
    else await this.navigation.navigateBack('/staff/collector/order-list', { replaceUrl: true });
  });
}
