import { Component, computed, input, linkedSignal, type Resource } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { OrderModel, TransactionModel } from '@qov/plugins/store';
import { removeCircle } from 'ionicons/icons';
import { orderSteps, paymentStep, type OrderStep } from './order-steps';

/** An order's progress, step by step; the last one is where it stands now. */
@Component({
  selector: 'qov-widget-order-status',
  imports: [IonIcon],
  template: `
    <ol>
      @for (step of steps(); track $index) {
        <li class="step">
          <ion-icon [icon]="step.icon" />
          <span [class.bone]="step.isLoading" [attr.aria-hidden]="step.isLoading">{{ step.text }}</span>
        </li>
      }
    </ol>
  `,
  styleUrl: './order-step.css',
  styles: `
    ol {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .step:not(:last-child) {
      padding-bottom: 14px;
    }
    /* Vertical lines between the icons, and from the first icon to the one above the list. */
    .step:not(:last-child)::after,
    .step:first-child::before {
      content: '';
      position: absolute;
      inset: 30px auto 2px 13px;
      width: 2px;
      background: rgba(var(--ion-color-primary-rgb), 0.25);
    }
    .step:first-child::before {
      inset-block: calc(22px - 2.6em) calc(100% + 2px);
    }
    .step:last-child {
      font-weight: 700;
    }
    .bone {
      justify-self: start;
      height: auto;
    }
    .bone,
    .step:has(.bone) ion-icon {
      color: transparent;
    }
  `,
})
export class WidgetOrderStatusComponent {
  readonly order = input.required<OrderModel>();
  /** The order's last transaction; null if it has none. */
  readonly transaction = input.required<Resource<TransactionModel | null | undefined>>();

  private readonly payment = computed<OrderStep>(() => {
    const transaction = this.transaction();
    if (transaction.error()) return { text: 'Erro ao carregar pag.', icon: removeCircle };
    return paymentStep(transaction.hasValue() ? transaction.value() : undefined);
  });
  /** After the order was read again, the former steps stay until its last transaction has loaded too. */
  protected readonly steps = linkedSignal<OrderStep[], OrderStep[]>({
    source: () => {
      const { status, is_pickup } = this.order();
      const travel = is_pickup ? 'Retirada' : 'Entrega';
      return orderSteps(status, travel, this.payment());
    },
    computation: (steps, before) => (this.payment().isLoading && before ? before.value : steps),
  });
}
