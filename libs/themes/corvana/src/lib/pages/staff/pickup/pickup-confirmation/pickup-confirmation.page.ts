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
import { map } from 'rxjs';
import { customerId, Dialogs, LoadedComponent, loadOnce, oneAtATime } from '../../../../kit';
import {
  lastStep,
  orderDue,
  OrderDueComponent,
  proofOf,
  receiverForm,
  ReceiverFormComponent,
} from '../../hand-over';
import { BoxCountsComponent, orderBoxes, SlotLineComponent, StaffHeaderComponent } from '../../shared';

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
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);

  /** From the route. */
  readonly id = input.required<string>();

  protected readonly order = loadOnce(() =>
    this.store.findRecord(OrderModel, this.id(), {
      fields:
        'user,order_num,shipping_method_extra_data,shipping_address,warehouse,total,status,payment_m_id,payment_method_extra_data,booking_slot,extra_data',
      include: 'user,shipping_address,warehouse,booking_slot',
    }),
  );
  private readonly orders = computed(() => (this.order.hasValue() ? [this.order.value()] : []));
  private readonly leave = () => this.navigation.navigateBack(LIST, { replaceUrl: true });
  protected readonly due = orderDue(() => this.orders()[0], this.leave);
  private readonly allBoxes = orderBoxes(this.orders);
  /** Undefined for an order without boxes: the page then shows no row of zeros. */
  protected readonly boxes = computed(() => {
    const counts = this.allBoxes().get(this.id());
    return counts && Object.values(counts).some(Boolean) ? counts : undefined;
  });

  protected readonly form = receiverForm();
  private readonly clerk = customerId();
  private readonly handOver = lastStep(
    () =>
      this.store
        .findRecord(OrderModel, this.id(), { fields: 'id,status' })
        .pipe(map(({ status }) => status === 'completed')),
    () => {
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
    () => this.orders()[0],
  );

  protected readonly checkPayment = oneAtATime(async () => {
    if (this.form.invalid || !this.due.isPaid.hasValue()) return;
    if (this.order.value().status !== 'awaiting_pickup') {
      await this.dialogs.tell('Erro!', 'Esse pedido não está aguardando retirada.');
      return;
    }
    const ask = (amount: string) =>
      this.dialogs.ask(
        'Confirmação de pagamento',
        `Este pedido não foi pago total ou parcialmente, confirma o recebimento de: ${amount}?`,
        { bold: amount },
      );
    if (await this.due.isSettled(ask)) await this.confirmPickup();
  });

  private async confirmPickup(): Promise<void> {
    const pickup = this.store.createRecord(PickupModel, proofOf(this.form, 'Nome'));
    const address = `api/store/pickup/${pathSegment(this.id())}/confirmation/`;
    if (await this.handOver('Confirmando retirada', () => pickup.save(null, null, address)))
      await this.leave();
  }
}
