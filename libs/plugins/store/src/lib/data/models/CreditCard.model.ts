import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  listOf,
  RECORD_STATE,
  type AddressModel,
  type HeaderSet,
  type Query,
} from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import { finalize, type Observable } from 'rxjs';
import type { PaymentMethodModel } from './PaymentMethod.model';

/** A customer's card as the server keeps it. Of its number, the app gets only the last digits back. */
export class CreditCardModel extends AbstractModel {
  static override readonly type: string = 'CreditCard';
  static override readonly endpoint: string = 'store/credit-card';
  static override readonly include: string | null = 'user,payment_method';
  static override readonly recognisedBy = ['alias', 'cc_last_digits', 'cc_exp_month', 'cc_exp_year'];
  static override readonly smartTableOptions = listOf(
    {
      id: 'ID',
      pm_display_name: 'Mtd. Pagamento',
      user: {
        title: 'Cliente',
        valuePrepareFunction: (user?: UserModel | null) =>
          [user?.first_name, user?.middle_name, user?.last_name].filter(Boolean).join(' '),
      },
    },
    { editable: false, actions: { add: false, edit: true, delete: false, position: 'left' } },
  );

  @Attribute() override id!: string;
  @BelongsTo() user?: UserModel | null;
  @BelongsTo() payment_method?: PaymentMethodModel | null;
  @BelongsTo() billing_address?: AddressModel | null;
  @Attribute() alias!: string;
  @Attribute() cc_hash?: unknown;
  @Attribute() cc_last_digits!: string;
  @Attribute() cc_brand?: string | null;
  /** Sent as typed, with two digits; the server sends it back as a number. */
  @Attribute() cc_exp_month!: number | string;
  @Attribute() cc_exp_year!: number;
  /** 0 for a card that the customer keeps, 1 for one purchase only. */
  @Attribute() one_time_use!: 0 | 1;
  @Attribute(date) last_ccv_transaction?: Date | null;
  @Attribute() taxvat?: string | null;
  /** Like the security code, cleared when the request that sends it has ended. */
  @Attribute() cc_number?: string;
  @Attribute() cc_ccv?: string;
  @Attribute() cc_name?: string | null;
  @Attribute() pm_id?: string | null;
  @Attribute() pm_display_name?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() recaptcha?: string;

  override save(
    query?: Query | null,
    headers?: HeaderSet | null,
    customUrl?: string | null,
  ): Observable<this> {
    return super.save(query, headers, customUrl).pipe(finalize(() => this.forgetSecrets()));
  }

  /** Screens go on holding the record: a later save or an error report must not contain these values. */
  private forgetSecrets(): void {
    for (const secret of ['cc_number', 'cc_ccv'] as const) {
      this[secret] = undefined;
      this[RECORD_STATE].receive({ [secret]: undefined });
    }
  }
}
