import { CurrencyPipe } from '@angular/common';
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { cardOutline } from 'ionicons/icons';
import type { PaymentText } from '../../services/payment-book.service';

/** How an order is paid, beside the picture of the card or method: `<qov-payment-lines class="fact" />`. */
@Component({
  selector: 'qov-payment-lines',
  imports: [CurrencyPipe, IonIcon],
  template: `
    @let paid = payment();
    @if (paid.picture; as picture) {
      <img width="36" height="24" alt="" [src]="picture" />
    } @else {
      <ion-icon [icon]="icons.cardOutline" />
    }
    <p>
      <b>{{ paid.name }}</b>
      @if (paid.change) {
        <span class="muted">(Troco para: {{ paid.change | currency: 'BRL' }})</span>
      } @else if (paid.detail) {
        <span class="muted">({{ paid.detail }})</span>
      }
      <ng-content />
    </p>
  `,
  styles: `
    img {
      object-fit: contain;
    }
    .muted {
      display: block;
    }
  `,
})
export class PaymentLinesComponent {
  readonly payment = input.required<PaymentText>();
  protected readonly icons = { cardOutline };
}
