/*
 * Turns an order into a linked card with a date in words and a chip for its state. Both are
 * computed from the `order` input, so they follow when another order is passed in. The chip comes
 * from a fixed table, and the date is phrased relative to the day that `CurrentDay` gives.
 */
import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonChip } from '@ionic/angular/ion-chip';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterLinkWithHref } from '@ionic/angular/ion-router-link';
import { CurrentDay } from '@qov/core/services';
import type { OrderModel, OrderState } from '@qov/plugins/store';
import { formatRelative } from 'date-fns';
import { ptBR } from 'date-fns/locale/pt-BR';
import { alertCircle, checkmarkCircle, chevronForward, closeCircle, time } from 'ionicons/icons';

/**
 * What the template needs for one chip. `icon` holds the imported icon data, not an icon's name.
 */
interface Chip {
  color: 'warning' | 'success' | 'danger';
  icon: string;
  text: string;
}

/**
 * Must stay above `CHIPS`, which calls it while the module loads. It gives the states in which the
 * order is still under way the same colour and icon.
 */
const waiting = (text: string): Chip => ({ color: 'warning', icon: time, text });

/** The chips of orders, by order state. An order in another state has no chip. */
const CHIPS: Partial<Record<OrderState, Chip>> = {
  manual_verification: { color: 'warning', icon: alertCircle, text: 'Pedido em Análise' },
  awaiting_payment: waiting('Aguardando Pagamento'),
  awaiting_fulfillment: waiting('Aguardando Separação'),
  awaiting_shipment: waiting('Aguardando Envio'),
  shipped: waiting('Saiu para entrega'),
  awaiting_pickup: waiting('Pedido pronto para retirada'),
  completed: { color: 'success', icon: checkmarkCircle, text: 'Completo' },
  cancelled: { color: 'danger', icon: closeCircle, text: 'Cancelado' },
};

/** An order in a list, with its number, date and state. Links to its details. */
@Component({
  selector: 'qov-order-card-a1',
  imports: [IonChip, IonIcon, IonLabel, IonRouterLinkWithHref, RouterLink],
  template: `
    <a class="card" [routerLink]="['/cdash/order-details', order().id]">
      <span>
        Nº do pedido: <b>{{ order().order_num }}</b>
      </span>
      <ion-icon [icon]="icons.chevronForward" />
      <span class="muted">Pedido realizado {{ placed() }}</span>
      @if (chip(); as chip) {
        <ion-chip [color]="chip.color">
          <ion-icon [icon]="chip.icon" />
          <ion-label>{{ chip.text }}</ion-label>
        </ion-chip>
      }
    </a>
  `,
  styles: `
    a {
      display: grid;
      grid-template-columns: 1fr auto;
      align-items: center;
      gap: var(--qov-space-1);
      padding: 14px var(--qov-space-4);
      color: inherit;
      text-decoration: none;
    }
    b {
      font-size: var(--qov-text-l);
      overflow-wrap: anywhere;
    }
    a > ion-icon {
      font-size: 20px;
    }
    .muted,
    ion-chip {
      grid-column: 1 / -1;
    }
    ion-chip {
      justify-self: start;
      margin-top: 6px;
    }
  `,
})
export class OrderCardA1Component {
  private readonly day = inject(CurrentDay);

  readonly order = input.required<OrderModel>();

  protected readonly icons = { chevronForward };
  /**
   * A state missing from the table gives undefined, and the template then leaves the chip out.
   */
  protected readonly chip = computed(() => CHIPS[this.order().status]);
  /** "hoje às 09:42", "segunda-feira às 11:30", "12/09/2025" */
  protected readonly placed = computed(() => {
    const { created } = this.order();
    // The start of the day is enough as a reference, because `formatRelative` picks its wording by
    // calendar days, not hours. For days of the past week the Brazilian locale writes "última
    // segunda-feira às 11:30" or "último sábado às 11:30"; the pattern cuts that first word off.
    // "hoje" and plain dates don't match and stay as they are. An order without `created` skips
    // the formatting, which would fail on a missing date.
    return created && formatRelative(created, this.day.start(), { locale: ptBR }).replace(/^últim[ao] /, '');
  });
}
