/*
 * Ends a stop as complete: it reads the stop and its order, takes the receiver's details in a
 * form, checks the payment and sends the proof. `stopEnd` does the reading and sending, and
 * `orderDue` the payment check, for which it gets the order that `stopEnd` has read.
 */
import { Component, inject, input, type OnDestroy } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';
import { BrevaneDataStore } from '@qov/core/services';
import { OrderModel } from '@qov/plugins/store';
import { Dialogs, LoadedComponent, oneAtATime } from '../../../../kit';
import { orderDue, OrderDueComponent, proofOf, receiverForm, ReceiverFormComponent } from '../../hand-over';
import { BoxCountsComponent, StaffHeaderComponent } from '../../shared';
import { CustomerCardComponent } from '../customer-card.component';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { ProofPhotosComponent } from '../stop-end/proof-photos.component';
import { stopEnd } from '../stop-end/stop-end';

/** Hands an order over at the customer's door. */
@Component({
  selector: 'market-collector-delivery-confirmation',
  imports: [
    BoxCountsComponent,
    CustomerCardComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadedComponent,
    OrderDueComponent,
    ProofPhotosComponent,
    ReceiverFormComponent,
    StaffHeaderComponent,
  ],
  templateUrl: './delivery-confirmation.page.html',
  styleUrl: '../../hand-over/hand-over.css',
})
export class DeliveryConfirmationPage implements OnDestroy {
  private readonly store = inject(BrevaneDataStore);
  private readonly helper = inject(DeliveryHelperService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);

  /** From the route: the stop's id, and whether this stop has kept the run from being closed. */
  readonly id = input.required<string>();
  readonly skip = input<string>();

  protected readonly stop = stopEnd({
    end: 'complete',
    id: this.id,
    skip: this.skip,
    include: 'order',
    // Brings along the address, the customer and the booking slot, which the customer card takes
    // from the order.
    readOrder: ({ id }) =>
      this.store.findRecord(OrderModel, id, { include: 'shipping_address,user,booking_slot' }),
  });
  /**
   * The preserved query carries `skip` on to the problem page, and `replaceUrl` takes this page
   * out of the way back.
   */
  protected readonly due = orderDue(this.stop.order, () =>
    // Only a reported problem ends the stop of a cancelled order.
    this.navigation.navigateForward(['/staff/delivery/delivery-problem', this.id()], {
      replaceUrl: true,
      queryParamsHandling: 'preserve',
    }),
  );
  protected readonly form = receiverForm();

  /**
   * The journey sets this line just before it opens this page. Cleared here, it can't outlast the
   * stop's page.
   */
  ngOnDestroy(): void {
    this.helper.lineToConfirm = null;
  }

  /**
   * The order of the checks matters: an invalid form ends the attempt before the driver is asked
   * anything, and nothing is sent unless `isSettled` resolves to true.
   */
  protected readonly finishDelivery = oneAtATime(async () => {
    if (this.form.invalid) return;
    const isSettled = await this.due.isSettled(
      (amount) => this.paymentMessage(amount),
      () => this.stop.checkForPictures(),
    );
    if (isSettled) await this.stop.send('Confirmando pedido', proofOf(this.form, 'Recebedor'));
  });

  /**
   * `isWanted` is a function, so it gives the payment state at the time of the call: false once
   * the order is known to be paid.
   */
  private paymentMessage(amount: string): Promise<boolean> {
    return this.dialogs.ask(
      'Confirmação de pagamento',
      `Este pedido não foi pago total ou parcialmente. Você está se responsabilizando pelo recebimento de: ${amount} referente a esse pedido.`,
      { yes: 'OK', no: 'Cancelar', bold: amount, isWanted: () => !this.due.isPaid.value() },
    );
  }
}
