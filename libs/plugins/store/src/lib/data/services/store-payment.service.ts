import { inject, Injectable } from '@angular/core';
import { BrevaneDataStore } from '@qov/core/services';
import type { UserModel } from '@qov/core/users';
import { firstValueFrom } from 'rxjs';
import type { OrderModel } from '../models/Order.model';
import { CreditCardModel } from '../models/CreditCard.model';
import { PaymentMethodModel } from '../models/PaymentMethod.model';
import { TransactionModel } from '../models/Transaction.model';

/** Checks an order's payment and a card's security code, and records money that staff received from customers. */
@Injectable({ providedIn: 'root' })
export class StorePaymentService {
  private readonly dataStore = inject(BrevaneDataStore);

  async getLastTransaction(order: OrderModel): Promise<TransactionModel | undefined> {
    const answer = await firstValueFrom(
      this.dataStore.findAll(TransactionModel, { filter: { order: order.id } }),
    );
    return answer.getModels().at(-1);
  }

  /** Fails if the transactions cannot be read: an order wrongly shown as unpaid would be paid twice. */
  async isOrderPayed(order: OrderModel): Promise<boolean> {
    const last = await this.getLastTransaction(order);
    return last?.status === 'success';
  }

  /** Has the server check the card's security code; fails with the server's reason if it is wrong. */
  async checkSecurityCode(cardId: string, code: string): Promise<void> {
    // A record of its own: the code must not stay on one that screens use.
    const check = this.dataStore.createRecord(CreditCardModel, { id: cardId, cc_ccv: code });
    await firstValueFrom(check.save(null, null, 'api/store/credit-card/ccv_check/'));
  }

  // This app doesn't use the members below.

  /** Records that a member of staff received the money, by default the order's total. */
  async createPayedTransaction(
    order: OrderModel,
    user: UserModel,
    amount: number | null = null,
  ): Promise<TransactionModel> {
    const payment_method = await firstValueFrom(
      this.dataStore.findRecord(PaymentMethodModel, order.payment_m_id ?? null),
    );
    const transaction = this.dataStore.createRecord(TransactionModel, {
      order,
      payment_method,
      status: 'success',
      class_type: 'charge',
      captured_amount: amount || order.total,
      hold_amount: 0,
      extra_data: { offline: `Pagamento offline, recebido por: ${user.full_name}, user_id: ${user.id}` },
    });
    return firstValueFrom(transaction.save());
  }
}
