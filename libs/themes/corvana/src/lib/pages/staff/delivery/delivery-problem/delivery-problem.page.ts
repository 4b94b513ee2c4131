import { Component, inject, input, type OnDestroy } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { LoadingPageComponent } from '../../../../components/loading-page/loading-page.component';
import { oneAtATime } from '../../../../kit';
import { BoxCountsComponent, StaffHeaderComponent } from '../../shared';
import { CustomerCardComponent } from '../customer-card.component';
import { DeliveryHelperService } from '../services/delivery-helper.service';
import { ProofPhotosComponent } from '../stop-end/proof-photos.component';
import { stopEnd } from '../stop-end/stop-end';

/** Reports why an order could not be handed over. */
@Component({
  selector: 'market-collector-delivery-problem',
  imports: [
    BoxCountsComponent,
    CustomerCardComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonTextarea,
    LoadingPageComponent,
    ProofPhotosComponent,
    ReactiveFormsModule,
    StaffHeaderComponent,
  ],
  templateUrl: './delivery-problem.page.html',
  styles: `
    h2 {
      text-align: center;
    }
  `,
})
export class DeliveryProblemPage implements OnDestroy {
  private readonly helper = inject(DeliveryHelperService);

  /** From the route: the stop's id, and whether this stop has kept the run from being closed. */
  readonly id = input.required<string>();
  readonly skip = input<string>();

  protected readonly stop = stopEnd({
    end: 'problem',
    id: this.id,
    skip: this.skip,
    include: 'order,order.user,order.booking_slot,order.shipping_address',
  });
  protected readonly notes = new FormControl('', { nonNullable: true, validators: [Validators.required] });

  ngOnDestroy(): void {
    this.helper.lineToReport = null;
  }

  protected readonly reportProblem = oneAtATime(async () => {
    if (await this.stop.checkForPictures())
      await this.stop.send('Reportando Problema', { notes: this.notes.value });
  });
}
