/*
 * Leads the driver through the stops of the run that the helper holds. A tap picks a stop, which
 * can then be shown in a navigation app, or ended on the confirmation or the problem page once its
 * state has been read afresh. Effects refresh the run and its stops at each visit, and lead to the
 * delivery list when the run is not in progress. Closing the run saves it as complete; if the
 * server refuses, the page looks for a stop that is still open and offers to end it.
 */
import { Component, computed, effect, ElementRef, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { whyFailed } from '@qov/core/data';
import { BrevaneDataStore, NavigationApps, untilAnswered } from '@qov/core/services';
import { DeliveryLineModel, OrderModel } from '@qov/plugins/store';
import { navigate } from 'ionicons/icons';
import { defer, firstValueFrom, forkJoin, fromEvent, interval, takeUntil, type Subscription } from 'rxjs';
import { Dialogs, Failures, LoadedComponent, oneAtATime, pageVisits, wordsOf } from '../../../../kit';
import { CANCELLED, isCancelled, StaffHeaderComponent, wasCancelled } from '../../shared';
import { deviceLocation, orderPoints } from '../order-points';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { wayBetween } from '../services/places';
import { isOver } from '../services/stops';
import { StopComponent } from '../stop.component';

const FIVE_MINUTES = 5 * 60 * 1000;
const CLOSED =
  'Não é possível tratar esse pedido; ele está com problemas ou já foi tratado pela Torre de Controle';
const JUST_STATUS = { fields: 'id,status' };

/** The page of a run in progress: all its stops, and the actions for the stop that the driver picks. */
@Component({
  selector: 'market-collector-delivery-journey',
  imports: [IonButton, IonContent, IonFooter, IonIcon, LoadedComponent, StaffHeaderComponent, StopComponent],
  templateUrl: './delivery-journey.page.html',
  styleUrl: './delivery-journey.page.css',
  // Not at each of `pageVisits`: a driver who comes back from the navigation app is still on the way to this stop.
  host: { '(ionViewWillEnter)': 'picked.set(undefined)' },
})
export class DeliveryJourneyPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly dialogs = inject(Dialogs);
  private readonly failures = inject(Failures);
  private readonly navigation = inject(NavController);
  private readonly apps = inject(NavigationApps);
  private readonly visits = pageVisits();
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly helper = inject(DeliveryHelperService);

  protected readonly icons = { navigate };
  protected readonly hasMoreDeliveries = computed(() =>
    this.helper.ordersToDeliver.some(({ status }) => status === 'draft' || status === 'in_progress'),
  );
  /**
   * `every` is true of an empty list, so a run without stops counts as finished, and
   * `isEndedWithProblems` is false for it.
   */
  protected readonly finishedList = computed(() =>
    this.helper.ordersToDeliver.every(({ status }) => status === 'complete'),
  );
  /** Every stop is over, but some ended with a problem: the server closes such a run itself. */
  private readonly isEndedWithProblems = computed(
    () => !this.finishedList() && this.helper.ordersToDeliver.every(isOver),
  );

  protected readonly picked = signal<string | undefined>(undefined);
  /**
   * Found by its id, so that after a refresh this is the stop as the run now holds it. Undefined
   * if none is picked or the stop has left the run.
   */
  protected readonly deliverySelected = computed(() =>
    this.helper.ordersToDeliver.find(({ id }) => id === this.picked()),
  );

  private readonly devicePin = deviceLocation(() => this.helper.deliveryList);
  /**
   * `flat` turns one order or none into a list: `[order]` stays `[order]`, and `[[]]` becomes
   * `[]`.
   */
  private readonly points = orderPoints(() => [this.deliverySelected()?.order ?? []].flat());
  protected readonly nextAddressDistance = computed(() => {
    const point = this.points().get(this.deliverySelected()?.order?.shipping_address?.id ?? '');
    const device = this.devicePin();
    return device && point ? wayBetween(device, point) : '';
  });

  constructor() {
    // No stop is being ended when the page is created. `open` sets one of the two again before it
    // navigates.
    this.helper.lineToConfirm = this.helper.lineToReport = null;
    // The first tick comes only after 5 * 60 * 1000 = 300,000 ms; the effect below covers the time
    // before it. `takeUntilDestroyed` without an argument needs the injection context of the
    // constructor.
    interval(FIVE_MINUTES)
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.helper.updateDeliveryLineStatus());
    // Only a visit may run this again: `untracked` hides the signals that the helper reads on the
    // way.
    effect(() => {
      this.visits();
      untracked(() => void this.helper.updateDeliveryLineStatus());
    });
    // Reads the run at each visit, and again when `isEndedWithProblems` changes, which is read
    // here just for that. The clean-up ends the previous reading first, so two never repeat side
    // by side.
    effect((whenOver) => {
      this.visits();
      this.isEndedWithProblems();
      const reading = untracked(() => this.reload());
      whenOver(() => reading.unsubscribe());
    });
    effect(() => {
      const { run, deliveryList } = this.helper;
      // Its stops can't be ended before it is begun.
      if (run.hasValue() && deliveryList!.status !== 'in_progress') void this.leave();
    });
  }

  /** Repeats the request until it succeeds: once the server has closed the run, nothing else leads off this page. */
  private reload(): Subscription {
    // `defer` calls the helper anew for each attempt, where a single promise would repeat its
    // first failure. The leave event has to end the repetition, as Ionic can keep a page alive
    // after the driver has left it.
    return defer(async () => {
      const run = await this.helper.updateDeliveryList();
      // No answer while a run is held counts as a failure, and the error makes the request repeat.
      // If no run is held, the empty answer is accepted.
      if (!run && this.helper.deliveryList) throw new Error('The run could not be read');
      return run;
    })
      .pipe(untilAnswered(), takeUntil(fromEvent(this.page, 'ionViewWillLeave')))
      .subscribe((run) => {
        if (run?.status === 'complete') void this.leave();
      });
  }

  /**
   * The effect, `reload` and `onCompleteDelivery` can each ask for this when one run closes. A
   * complete run is replaced before the navigation, so that the list does not open with the closed
   * one.
   */
  private readonly leave = oneAtATime(async () => {
    if (this.helper.deliveryList!.status === 'complete') await this.helper.startNewList();
    await this.navigation.navigateBack('/staff/delivery/delivery-list', { replaceUrl: true });
  });

  protected readonly isOver = isOver;

  protected selectRowToDelivery(stop: DeliveryLineModel): void {
    if (isOver(stop)) return;
    // Picked before the request, so the choice does not wait for the network. A failed read is
    // ignored here, because `processDelivery` reads the state again before it opens a page.
    this.picked.set(stop.id);
    // For `openGoogle`: phones may open another app only right after a tap, not after the server's answer.
    if (stop.order) void wasCancelled(stop.order, this.store).catch(() => undefined);
  }

  protected async openGoogle(): Promise<void> {
    const stop = this.deliverySelected();
    const address = stop?.order?.shipping_address;
    if (!address) return;
    // Goes by the status that the order already has here, without a request that would delay the
    // other app.
    if (isCancelled(stop.order)) return this.endCancelled(stop);
    const { latitude, longitude, label_line_one } = address;
    // Coordinates count only if both are numbers other than zero. So '-23.5' and '-46.6' give
    // '-23.5,-46.6', while '0' and '-46.6' give the first address line.
    if (this.apps.isAvailable)
      this.apps.navigateTo(
        Number(latitude) && Number(longitude) ? `${latitude},${longitude}` : label_line_one,
      );
    else await this.dialogs.tell('Erro', 'Opção disponível somente para celular');
  }

  /** Opens the page that ends the picked stop, unless others have dealt with its order meanwhile. */
  protected readonly processDelivery = oneAtATime(async (end: 'confirmation' | 'problem') => {
    const stop = this.deliverySelected();
    if (!stop?.order) return;
    const { id, order } = stop;
    let now;
    try {
      // `forkJoin` answers only when both records have arrived and fails if either does, so the
      // checks below never work with half of the state.
      now = await this.dialogs.during('Verificando status da entrega', () =>
        forkJoin({
          order: this.store.findRecord(OrderModel, order.id, JUST_STATUS),
          stop: this.store.findRecord(DeliveryLineModel, id, JUST_STATUS),
        }),
      );
    } catch (failure) {
      return this.failures.tell(failure);
    }
    // With the stop in progress, a shipped order opens the page asked for, and a cancelled one can
    // only open the problem page. Any other state, such as a stop that is already complete, ends
    // in the message, and the stops are refreshed.
    if (now.stop.status === 'in_progress') {
      if (isCancelled(now.order) && end === 'confirmation') return this.endCancelled(stop);
      if (isCancelled(now.order) || now.order.status === 'shipped') return this.open(end, stop);
    }
    void this.helper.updateDeliveryLineStatus();
    await this.dialogs.tell('Atenção', CLOSED);
  });

  /** A cancelled order goes back to the store: only a reported problem ends its stop, and with it the run. */
  private async endCancelled(stop: DeliveryLineModel): Promise<void> {
    await this.dialogs.tell('Atenção', CANCELLED);
    await this.open('problem', stop);
  }

  private async open(
    end: 'confirmation' | 'problem',
    stop: DeliveryLineModel,
    queryParams?: { skip: 'true' },
  ): Promise<void> {
    // Set before the navigation, to be in place when the page opens. For 'problem' and a stop 'a1'
    // this is `lineToReport`, and the path ends in `delivery-problem/a1`.
    this.helper[end === 'problem' ? 'lineToReport' : 'lineToConfirm'] = stop;
    await this.navigation.navigateForward([`/staff/delivery/delivery-${end}`, stop.id], { queryParams });
  }

  /**
   * `complete` returns its failure instead of throwing it, so an empty result means that the run
   * is closed.
   */
  protected readonly onCompleteDelivery = oneAtATime(async () => {
    const failure = await this.dialogs.during('Finalizando seu itinerário', () => this.complete());
    if (!failure) return this.leave();
    await this.dialogs.tell('Erro!', wordsOf(failure) || 'Ocorreu um erro, por favor tente novamente', 'Ok');
    // If the network or the server failed, no stop is to blame.
    if (whyFailed(failure).isRefused) await this.findDeliveryProblems();
  });

  /** Resolves to the failure, or to undefined once the run is closed. */
  private async complete(): Promise<unknown> {
    const run = this.helper.deliveryList!;
    run.status = 'complete';
    try {
      await firstValueFrom(run.save());
      return undefined;
    } catch (failure) {
      // The unsaved 'complete' must go first, as the page acts on the status it holds. The run is
      // then read again, because the server may have closed it although the save failed; in that
      // case the failure no longer matters.
      run.discardChanges();
      const now = await this.helper.updateDeliveryList();
      return now?.status === 'complete' ? undefined : failure;
    }
  }

  private async findDeliveryProblems(): Promise<void> {
    try {
      // Asks the server, since the stops held here may be out of date, and for a single stop, as
      // the question that follows names one order.
      const answer = await this.dialogs.during('Localizando pedido com problema', () =>
        this.store.findAll(DeliveryLineModel, {
          filter: { delivery_list: this.helper.deliveryList!.id, status__in: 'draft,assigned,in_progress' },
          include: 'order',
          page: { size: 1 },
        }),
      );
      const [stop] = answer.getModels();
      // `await` keeps a failure of the question or the navigation inside this `try`; a bare
      // `return` would bypass the `catch`.
      if (stop && !isOver(stop)) return await this.processProblematicLine(stop);
    } catch (failure) {
      return this.failures.tell(failure);
    }
    await this.dialogs.tell(
      'Erro!',
      'Não foi possível localizar o pedido com problema. Por favor notifique a Torre de Controle',
    );
  }

  private async processProblematicLine({ id, order }: DeliveryLineModel): Promise<void> {
    const end = await this.dialogs.askWhich('Atenção', `Problema no pedido: #${order?.order_num}`, {
      problem: 'Problema',
      confirmation: 'Concluir',
    });
    // The stop that was just read serves only for the question. The page gets the one from the
    // held run, and nothing opens if the run lacks it or the driver chose neither end.
    const stop = this.helper.ordersToDeliver.find((held) => held.id === id);
    if (end && stop) await this.open(end, stop, { skip: 'true' });
  }
}
