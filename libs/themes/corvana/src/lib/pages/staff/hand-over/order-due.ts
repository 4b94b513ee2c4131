import { computed, inject, type Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { BrevaneDataStore, inReais, untilAnswered } from '@qov/core/services';
import { PaymentMethodModel, StorePaymentService, type OrderModel } from '@qov/plugins/store';
import { catchError, defer, firstValueFrom, of, timeout, timer } from 'rxjs';
import { Dialogs, Failures, type Loadable } from '../../../kit';
import { PaymentBookService } from '../../../services/payment-book.service';
import { cancellationCheck, isCancelled } from '../shared';

/** After this time without an answer, an order counts as unpaid: staff need its address and phone numbers. */
const ANSWER_WAIT_MS = 5000;

/** The payment that staff must receive before they hand over an order. */
export interface OrderDue {
  /**
   * Pages show the order once this has a value: when the server has answered and, if money is due, the payment method is
   * loaded, since it would move what stands below the warning. After five seconds without an answer, the order counts as
   * unpaid. A later answer still changes the value.
   */
  isPaid: Loadable<boolean>;
  /**
   * Whether staff may hand the order over: it was not cancelled, `hasProof` resolves to true, and it is paid or they
   * answer `ask` with yes. Finds out anew, since a PIX may have arrived.
   */
  isSettled(ask: (amount: string) => Promise<boolean>, hasProof?: () => Promise<boolean>): Promise<boolean>;
  /** "R$ 25,00" */
  amount: Signal<string>;
  /** The order's payment method, online or at hand-over, with details such as the card's brand. */
  payment: Signal<{ name?: string; detail?: string }>;
}

/**
 * For a page on which staff hand over an order, which is undefined until it is loaded. `leave` is called if it was
 * cancelled.
 */
export function orderDue(order: () => OrderModel | undefined, leave: () => Promise<unknown>): OrderDue {
  const payments = inject(StorePaymentService);
  const store = inject(BrevaneDataStore);
  const book = inject(PaymentBookService);
  const dialogs = inject(Dialogs);
  const failures = inject(Failures);

  const isCancelledNow = cancellationCheck(order, leave);
  const isPaid = rxResource({
    params: order,
    stream: ({ params }) =>
      // Nothing is due for an order that was cancelled, or of which nothing was found.
      defer(async () => isCancelled(params) || params.total === 0 || payments.isOrderPayed(params)).pipe(
        untilAnswered(),
      ),
  });
  const waited = rxResource({ params: order, stream: () => timer(ANSWER_WAIT_MS) });
  const method = rxResource({
    params: () => order()?.payment_m_id ?? undefined,
    stream: ({ params }) => store.findRecord(PaymentMethodModel, params),
  });
  const amount = computed(() => {
    const { extra_data, total } = order() ?? {};
    return inReais(extra_data?.missing_amount ?? total ?? 0);
  });
  return {
    isPaid: {
      hasValue: () => isPaid.value() || waited.hasValue() || (isPaid.hasValue() && !method.isLoading()),
      value: () => !!isPaid.value(),
      error: isPaid.error,
      reload: () => isPaid.reload(),
    },
    isSettled: async (ask, hasProof = async () => true) => {
      // If the request fails or takes too long, the order still counts as unpaid.
      const payment = defer(async () => {
        if (!isPaid.value() && (await payments.isOrderPayed(order()!))) isPaid.set(true);
      }).pipe(
        timeout(ANSWER_WAIT_MS),
        catchError(() => of(undefined)),
      );
      try {
        const [isOver] = await dialogs.during('Processando', () =>
          Promise.all([isCancelledNow(), firstValueFrom(payment)]),
        );
        if (isOver) return false;
        return (await hasProof()) && (isPaid.value() || (await ask(amount())));
      } catch (failure) {
        await failures.tell(failure);
        return false;
      }
    },
    amount,
    payment: computed(() => {
      // Once the shop has deleted the method, what the customer chose still tells of the change that they need.
      const known = method.hasValue() ? method.value() : undefined;
      const { name, detail, change } = book.describe(known, order()?.payment_method_extra_data);
      return { name, detail: detail || (change ? `Troco para: ${inReais(change)}` : undefined) };
    }),
  };
}
