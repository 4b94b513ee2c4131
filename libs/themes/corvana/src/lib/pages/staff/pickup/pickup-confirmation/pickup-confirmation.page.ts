/*
 * Completes the pickup of one order: it loads the order with its box counts, takes the receiver's
 * details, settles an open payment and saves the pickup. `checkPayment` starts the sequence and
 * calls `confirmPickup` only once the payment counts as settled. The save runs through `handOver`,
 * which also holds two lookups that can show whether the pickup is already recorded. After a
 * successful save the page goes back to the list.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { NavController } from '@ionic/angular/nav-controller';
import { pathSegment } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderModel, PickupModel } from '@qov/plugins/store';
import { defaultIfEmpty, forkJoin, map } from 'rxjs';
import { customerId, Dialogs, LoadedComponent, loadOnce, oneAtATime } from '../../../../kit';
import {
  lastStep,
  orderDue,
  OrderDueComponent,
  proofOf,
  receiverForm,
  ReceiverFormComponent,
} from '../../hand-over';
import { BoxCountsComponent, OrderBoxes, SlotLineComponent, StaffHeaderComponent } from '../../shared';

const LIST = '/staff/pickup/pickup-list';

/** Hands an order over at the counter. */
@Component({
  selector: 'qov-pickup-confirmation',
  imports: [
    BoxCountsComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonRouterLink,
    LoadedComponent,
    OrderDueComponent,
    ReceiverFormComponent,
    RouterLink,
    SlotLineComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './pickup-confirmation.page.html',
  styleUrls: ['../../hand-over/hand-over.css', './pickup-confirmation.page.css'],
})
export class PickupConfirmationPage {
  private readonly store = inject(BrevaneDataStore);
  private readonly boxes = inject(OrderBoxes);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);

  /** From the route. */
  readonly id = input.required<string>();

  /** The boxes come with the order: later they would move the form. */
  protected readonly loaded = loadOnce(() =>
    forkJoin({
      order: this.store.findRecord(OrderModel, this.id(), {
        fields:
          'user,order_num,shipping_method_extra_data,shipping_address,warehouse,total,status,payment_m_id,payment_method_extra_data,booking_slot,extra_data',
        include: 'user,shipping_address,warehouse,booking_slot',
      }),
      boxes: this.boxes.count({ id: this.id() }).pipe(defaultIfEmpty(undefined)),
    }),
  );
  /**
   * Undefined until the order has loaded, so `orderDue` and `lastStep` can be set up before there
   * is one.
   */
  private readonly order = computed(() => (this.loaded.hasValue() ? this.loaded.value().order : undefined));
  /**
   * Replaces the history entry of this page instead of keeping it behind the list.
   */
  private readonly leave = () => this.navigation.navigateBack(LIST, { replaceUrl: true });
  protected readonly due = orderDue(this.order, this.leave);
  /** For an order without boxes, the page shows no row of zeros. */
  protected readonly hasBoxes = computed(() => Object.values(this.loaded.value().boxes ?? {}).some(Boolean));

  protected readonly form = receiverForm();
  private readonly clerk = customerId();
  /**
   * The first lookup asks whether the order is completed. The second asks whether this clerk has a
   * pickup for it with the same notes and the same `recipient_taxvat`; a pickup that differs in
   * either does not count.
   */
  private readonly handOver = lastStep(
    () =>
      this.store
        .findRecord(OrderModel, this.id(), { fields: 'id,status' })
        .pipe(map(({ status }) => status === 'completed')),
    () => {
      // Must be built exactly as in `confirmPickup`: with another label or form the comparison
      // would miss a pickup that this page has saved.
      const { notes, recipient_taxvat } = proofOf(this.form, 'Nome');
      return this.store
        .findAll(PickupModel, { filter: { order: this.id(), user: this.clerk() } })
        .pipe(
          map((answer) =>
            answer
              .getModels()
              .some((pickup) => pickup.notes === notes && pickup.recipient_taxvat === recipient_taxvat),
          ),
        );
    },
    this.order,
  );

  /**
   * The checks run from cheap to costly: the form, the loaded status, then the payment. `order()!`
   * relies on the order having loaded.
   */
  protected readonly checkPayment = oneAtATime(async () => {
    if (this.form.invalid) return;
    // Compares the status that the page already holds; no request is made here.
    if (this.order()!.status !== 'awaiting_pickup') {
      await this.dialogs.tell('Erro!', 'Esse pedido não está aguardando retirada.');
      return;
    }
    // `isSettled` supplies the amount for the question. `isWanted` is a function, so it reads
    // `isPaid` when it is called and not when the question is put together.
    const ask = (amount: string) =>
      this.dialogs.ask(
        'Confirmação de pagamento',
        `Este pedido não foi pago total ou parcialmente, confirma o recebimento de: ${amount}?`,
        { bold: amount, isWanted: () => !this.due.isPaid.value() },
      );
    // Payment comes before the pickup: if it is not settled, no pickup is created.
    if (await this.due.isSettled(ask)) await this.confirmPickup();
  });

  private async confirmPickup(): Promise<void> {
    const pickup = this.store.createRecord(PickupModel, proofOf(this.form, 'Nome'));
    // The order is identified by this address. Its id comes from the route, so it goes through
    // `pathSegment` before it becomes part of the path.
    const address = `api/store/pickup/${pathSegment(this.id())}/confirmation/`;
    // If the hand-over does not succeed, the page stays open with the form as it was filled in.
    if (await this.handOver('Confirmando retirada', () => pickup.save(null, null, address)))
      await this.leave();
  }
}
