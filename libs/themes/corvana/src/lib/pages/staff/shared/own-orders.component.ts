/*
 * Draws one row for each order, with the customer's name, the order number and a button, and draws
 * nothing while the list is empty. The parent owns the state: it passes in the orders and a
 * function that tells whether an order is begun, and gets the chosen order back through `picked`.
 * That one function decides both the word and the fill of a button, so the two agree. Nothing here
 * changes an order or navigates.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import type { OrderModel } from '@qov/plugins/store';
import { SlotLineComponent } from './slot-line.component';

/** The orders that a staff member works on, in a footer within reach of the thumb. */
@Component({
  selector: 'qov-own-orders',
  imports: [IonButton, IonFooter, SlotLineComponent],
  template: `
    @if (orders().length) {
      <ion-footer>
        <section>
          <h2>{{ heading() }}</h2>
          <ul>
            @for (order of orders(); track order.id) {
              <li>
                <p>
                  <span class="who">{{ order.user?.name }}</span>
                  <span class="muted">(#{{ order.order_num }})</span>
                  @if (timed() && order.booking_slot; as slot) {
                    <qov-slot-line class="muted" bare start [slot]="slot" />
                  }
                </p>
                <ion-button
                  [attr.aria-label]="labelOf(order) + ' pedido #' + order.order_num"
                  [fill]="isBegun()(order) ? 'solid' : 'outline'"
                  (click)="picked.emit(order)"
                >
                  {{ labelOf(order) }}
                </ion-button>
              </li>
            }
          </ul>
        </section>
      </ion-footer>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    section {
      max-height: 40vh;
      padding: var(--qov-space-3) max(var(--qov-space-4), 50% - 344px) var(--qov-space-2);
      overflow-y: auto;
      border-top: 1px solid var(--ion-border-color);
      background: var(--ion-background-color);
    }
    h2 {
      font-size: var(--qov-text-l);
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--qov-space-1) var(--qov-space-3);
      padding: var(--qov-space-2) 0;
    }
    li + li {
      border-top: 1px solid var(--ion-border-color);
    }
    p {
      flex: 1 1 0;
      min-width: min-content;
      line-height: 1.35;
    }
    .who {
      display: block;
      font-weight: 700;
      text-transform: capitalize;
    }
    ion-button {
      min-width: 124px;
      min-height: 48px;
    }
  `,
})
export class OwnOrdersComponent {
  readonly heading = input.required<string>();
  /**
   * Rows are tracked by `id`, so the ids have to be unique within the list. An empty array removes
   * the whole footer, with the heading.
   */
  readonly orders = input.required<readonly OrderModel[]>();
  /** Shows the start of each booking slot. */
  readonly timed = input(false, { transform: booleanAttribute });
  /** Whether work on the order has begun: the button says "Continuar", otherwise "Iniciar". */
  readonly isBegun = input<(order: OrderModel) => boolean>(() => true);

  /**
   * Emits the same object that came in through `orders`, once for each click.
   */
  readonly picked = output<OrderModel>();

  /**
   * Gives the visible word and also the start of the `aria-label`, so the spoken name begins with
   * what is printed: "Iniciar" becomes "Iniciar pedido #1042".
   */
  protected labelOf(order: OrderModel): string {
    // The first call reads the input and the second runs the function it holds. Without a function
    // from the parent, every order says "Continuar".
    return this.isBegun()(order) ? 'Continuar' : 'Iniciar';
  }
}
