import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { StepHeaderComponent } from './step-header.component';

/** The empty page at the checkout's own URL. The steps have URLs below it. */
@Component({
  selector: 'market-checkout',
  imports: [IonContent, StepHeaderComponent],
  template: `
    <qov-step-header heading="checkout" />
    <ion-content />
  `,
})
export class CheckoutPage {}
