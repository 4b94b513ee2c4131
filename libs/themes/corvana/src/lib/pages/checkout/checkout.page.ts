import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { StepHeaderComponent } from './step-header.component';

/** What the checkout's own address shows; every step has an address below it. */
@Component({
  selector: 'market-checkout',
  imports: [IonContent, StepHeaderComponent],
  template: `
    <qov-step-header heading="checkout" />
    <ion-content />
  `,
})
export class CheckoutPage {}
