import { booleanAttribute, Component, input, linkedSignal } from '@angular/core';
import type { OrderDue } from './order-due';

/**
 * Warns that an order is not paid, with the amount due. If a late answer says that it is paid, that stands there instead.
 * Stays in sight while the page scrolls, except on a low screen or while a field has the focus. Shown only once
 * `OrderDue.isPaid` has a value.
 */
@Component({
  selector: 'qov-order-due',
  host: {
    '[hidden]': '!isShown()',
    '[class.paid]': 'due().isPaid.value()',
    '[class.sum-first]': 'sumFirst()',
  },
  template: `
    @let owed = due();
    <section class="card">
      <strong>{{ owed.isPaid.value() ? 'Pago' : heading() }}</strong>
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
      --tone: var(--ion-color-danger);
    }
    :host([hidden]) {
      display: none;
    }
    :host(.paid) {
      --tone: var(--ion-color-success);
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
      box-shadow: inset 0 0 0 2px var(--tone);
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
      color: var(--tone);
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
    /* The longer heading takes two lines here: "Pago" keeps their height. */
    @container app (width <= 20rem) {
      :host(.sum-first) strong {
        min-height: 2lh;
      }
    }
    p {
      min-height: 1lh;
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

  /** Stays true after a late answer: the form below must not move while staff fill it in. */
  protected readonly isShown = linkedSignal<boolean, boolean>({
    source: () => !this.due().isPaid.value(),
    computation: (isDue, before) => isDue || Boolean(before?.value),
  });
}
