import { booleanAttribute, Component, input } from '@angular/core';
import type { OrderDue } from './order-due';

/**
 * Warns that an order is not paid, with the amount due. Stays in sight while the page scrolls, except on a low screen
 * or while a field has the focus. Shown only once `OrderDue.isPaid` has a value.
 */
@Component({
  selector: 'qov-order-due',
  host: {
    '[hidden]': 'due().isPaid.value()',
    '[class.sum-first]': 'sumFirst()',
  },
  template: `
    @let owed = due();
    <section class="card">
      <strong>{{ heading() }}</strong>
      <b>{{ owed.amount() }}</b>
      <p>
        {{ owed.payment().name }}
        @if (owed.payment().detail; as detail) {
          <small>({{ detail }})</small>
        }
      </p>
    </section>
  `,
  styles: `
    :host {
      display: block;
      z-index: 3;
      margin: calc(-1 * var(--qov-space-3)) calc(-1 * var(--qov-space-4));
      padding: var(--qov-space-3) var(--qov-space-4);
      background: var(--qov-page);
    }
    :host([hidden]) {
      display: none;
    }
    /* On a low screen, as with the keyboard open, a sticky warning would leave no room for the form. */
    @container app (height >= 36rem) {
      :host {
        position: sticky;
        /* Covers the thin gap that fractions of a pixel would leave above. */
        top: -1px;
        box-shadow: 0 1px var(--qov-page);
      }
    }
    .card {
      padding: 10px var(--qov-space-3) var(--qov-space-3);
      box-shadow: inset 0 0 0 2px var(--ion-color-danger);
      text-align: center;
    }
    strong,
    b {
      display: block;
      font-weight: 800;
      line-height: 1.2;
      --largest: min(var(--qov-text-3xl), 12vw);
    }
    strong {
      color: var(--ion-color-danger);
      font-size: var(--largest);
      text-transform: uppercase;
    }
    b {
      font-size: var(--qov-text-2xl);
      white-space: nowrap;
    }
    :host(.sum-first) strong {
      font-size: var(--qov-text-m);
    }
    :host(.sum-first) b {
      font-size: var(--largest);
    }
    p {
      font-weight: 600;
    }
    small {
      font-size: var(--qov-text-s);
      font-weight: 500;
    }
  `,
})
export class OrderDueComponent {
  readonly due = input.required<OrderDue>();
  readonly heading = input.required<string>();
  /** Whether the amount due is larger than the heading. It stands below the heading either way. */
  readonly sumFirst = input(false, { transform: booleanAttribute });
}
