import { computed, inject, signal, type Signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { askAgainNow, BrevaneDataStore, inReais, untilAnswered } from '@qov/core/services';
import { OrderModel, PaymentMethodModel, StorePaymentService } from '@qov/plugins/store';
import { defer, firstValueFrom } from 'rxjs';
import { Dialogs, type Loadable } from '../../../kit';
import { PaymentBookService } from '../../../services/payment-book.service';

/** The payment that staff must receive before they hand over an order. */
export interface OrderDue {
  /** Has no value until the server has answered: staff must not ask for money that may be paid already. */
  isPaid: Loadable<boolean>;
  /**
   * Asks the server again if the order was not paid: a PIX may have arrived since. Nothing is due for an order that was
   * cancelled meanwhile, either: the server refuses to complete it, and says why.
   */
  isPaidNow(): Promise<boolean>;
  /** "R$ 25,00" */
  amount: Signal<string>;
  /** The order's payment method, online or at hand-over, with details such as the card's brand. Empty until loaded. */
  payment: Signal<{ name?: string; detail?: string }>;
}

/** For a page on which staff hand over an order, which is undefined until it is loaded. */
export function orderDue(order: () => OrderModel | undefined): OrderDue {
  const payments = inject(StorePaymentService);
  const store = inject(BrevaneDataStore);
  const book = inject(PaymentBookService);
  const dialogs = inject(Dialogs);

  const isCancelled = async ({ id }: OrderModel) => {
    const { status } = await firstValueFrom(store.findRecord(OrderModel, id, { fields: 'id,status' }));
    return status === 'cancelled';
  };
  const isFailing = signal(false);
  const isPaid = rxResource({
    params: order,
    stream: ({ params }) =>
      // Nothing is due for an order of which nothing was found.
      defer(async () => params.total === 0 || payments.isOrderPayed(params)).pipe(
        untilAnswered(undefined, isFailing),
      ),
  });
  const method = rxResource({
    params: () => order()?.payment_m_id ?? undefined,
    stream: ({ params }) => store.findRecord(PaymentMethodModel, params),
  });
  return {
    isPaid: {
      hasValue: () => isPaid.hasValue(),
      value: () => isPaid.value()!,
      error: isFailing,
      reload: askAgainNow,
    },
    isPaidNow: async () => {
      if (isPaid.value()) return true;
      const asking = dialogs.during(
        'Processando',
        async () => (await payments.isOrderPayed(order()!)) || isCancelled(order()!),
      );
      // After a failed request the order still counts as unpaid.
      const isPaidSince = await asking.catch(() => false);
      isPaid.set(isPaidSince);
      return isPaidSince;
    },
    amount: computed(() => {
      const { extra_data, total } = order() ?? {};
      return inReais(extra_data?.missing_amount ?? total ?? 0);
    }),
    payment: computed(() => {
      if (!method.hasValue()) return {};
      const { name, detail, change } = book.describe(method.value(), order()?.payment_method_extra_data);
      return { name, detail: detail || (change ? `Troco para: ${inReais(change)}` : undefined) };
    }),
  };
}
