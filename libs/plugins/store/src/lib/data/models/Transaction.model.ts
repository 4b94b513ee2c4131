/*
 * Represents a payment attempt for display: the fields have no form inputs, and the table turns
 * off inline editing, adding and deleting. `include` names the same five relations that are
 * declared below, so the order, payment method and the rest come along with the transaction. The
 * table relies on this to show the payment method's name.
 */
import { AbstractModel, Attribute, BelongsTo, date, listOf, type AddressModel } from '@qov/core/data';
import type { CreditCardModel } from './CreditCard.model';
import type { OrderModel } from './Order.model';
import type { PaymentMethodModel } from './PaymentMethod.model';

/** An attempt to take the money for an order. */
export class TransactionModel extends AbstractModel {
  static override readonly type: string = 'Transaction';
  static override readonly endpoint: string = 'store/transaction';
  static override readonly include: string | null = 'user,order,billing_address,credit_card,payment_method';
  static override readonly smartTableOptions = listOf(
    {
      transaction_id: 'ID da Transação',
      order: { title: 'Pedido', filter: 'order__order_num__is' },
      payment_method: {
        title: 'Mtd. Pagamento',
        filter: 'payment_method__display_name__icontains',
        // Receives the related record and not its id. A transaction can lack a payment method, or
        // the method a display name, and the cell then shows an empty text in place of
        // `undefined`.
        valuePrepareFunction: (method?: PaymentMethodModel | null) => method?.display_name ?? '',
      },
      total: 'Total',
      status: 'Status',
      created: 'Created',
    },
    { editable: false, actions: { add: false, edit: true, delete: false, position: 'left' } },
  );

  @Attribute() override id!: string;
  @Attribute() transaction_id?: string | null;
  @Attribute() token?: string | null;
  @Attribute() class_type?: string;
  /** An order counts as paid if its last transaction has the status `success`. */
  @Attribute() status!: 'success' | 'pending' | 'error';
  /**
   * These amounts can be absent or null as well as 0. Give them a fallback before adding:
   * `undefined + 5` is `NaN`, while `null + 5` is 5.
   */
  @Attribute() hold_amount?: number | null;
  @Attribute() captured_amount?: number | null;
  @Attribute() refund_amount?: number | null;
  @Attribute() total?: number | null;
  @Attribute() error?: string | null;
  @BelongsTo() order?: OrderModel | null;
  @BelongsTo() billing_address?: AddressModel | null;
  @BelongsTo() credit_card?: CreditCardModel | null;
  @BelongsTo() payment_method?: PaymentMethodModel | null;
  @Attribute() gateway_response?: Record<string, unknown> | null;
  @Attribute() extra_data?: { offline?: string } | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
