import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  HasMany,
  listOf,
  type AddressModel,
} from '@qov/core/data';
import type { UserModel } from '@qov/core/users';
import { defer, map, switchMap, type Observable } from 'rxjs';
import type { PaymentChoice, ShippingChoice } from '../interfaces/Checkout.interface';
import type { BookingSlotModel } from './BookingSlot.model';
import type { OrderLineModel } from './OrderLine.model';
import type { OrderStepModel } from './OrderStep.model';
import type { OriginModel } from './Origin.model';
import type { PaymentMethodModel } from './PaymentMethod.model';
import type { ShippingMethodModel } from './ShippingMethod.model';
import type { WarehouseModel } from './Warehouse.model';

export type OrderState =
  | 'draft'
  | 'awaiting_payment'
  | 'awaiting_fulfillment'
  | 'awaiting_shipment'
  | 'awaiting_pickup'
  | 'partially_shipped'
  | 'shipped'
  | 'manual_verification'
  | 'disputed'
  | 'completed'
  | 'cancelled'
  | 'refunded'
  | 'partially_refunded';

/** A placed order. The app changes only its step and the staff assigned to it. */
export class OrderModel extends AbstractModel {
  static override readonly type: string = 'Order';
  static override readonly endpoint: string = 'store/order';
  static override readonly include: string | null = 'billing_address,shipping_address,user,lines';
  static override readonly smartTableOptions = listOf(
    {
      order_num: 'Order number',
      user: {
        title: 'Cliente',
        filter: 'billing_address__first_name__icontains',
        valuePrepareFunction: (user?: (UserModel & { company_name?: string }) | null) =>
          [[user?.first_name, user?.last_name].filter(Boolean).join(' '), user?.company_name]
            .filter(Boolean)
            .join(' - '),
      },
      status: 'Status',
      total: {
        title: 'Total',
        valuePrepareFunction: (total) => ((total ?? null) === null ? '' : `R$ ${total}`),
      },
      created: {
        title: 'Created',
        sortDirection: 'desc',
        valuePrepareFunction: (created?: Date | null) => created?.toLocaleString() ?? '',
      },
    },
    { editable: false, actions: { add: false, edit: true, delete: false, position: 'left' } },
  );

  @Attribute() override id!: string;
  @Attribute() order_num!: string;
  @Attribute() status!: OrderState;
  @BelongsTo() step?: OrderStepModel | null;
  @BelongsTo() user?: UserModel | null;
  @Attribute() user_email?: string | null;
  /** `missing_amount` is still due at hand-over. Without it, an unpaid order owes its total, a paid one nothing. */
  @Attribute() extra_data?: { savings?: number; missing_amount?: number } | null;
  @Attribute() security_data?: Record<string, unknown> | null;
  @Attribute() extra_payment_data?: { credit_card_brand?: string } | null;
  @BelongsTo() billing_address?: AddressModel | null;
  @BelongsTo() shipping_address?: AddressModel | null;
  @BelongsTo() shipping_method?: ShippingMethodModel | null;
  @BelongsTo() booking_slot?: BookingSlotModel | null;
  @BelongsTo() warehouse?: WarehouseModel | null;
  @Attribute() shipping_m_id?: string | null;
  @Attribute() shipping_method_extra_data?: ShippingChoice | null;
  @BelongsTo() payment_method?: PaymentMethodModel | null;
  @Attribute() payment_m_id?: string | null;
  @Attribute() payment_method_extra_data?: PaymentChoice | null;
  @Attribute() terms?: Record<string, unknown> | null;
  @Attribute() shipping_price?: number | null;
  @Attribute() taxes?: number | null;
  @Attribute() subtotal!: number;
  @Attribute() total!: number;
  @Attribute() discount?: number | null;
  /** Zero or negative. */
  @Attribute() discount_amount?: number | null;
  @Attribute() customer_note?: string | null;
  @BelongsTo() collector_assigned?: UserModel | null;
  @BelongsTo() deliveryman_assigned?: UserModel | null;
  @BelongsTo() packer_assigned?: UserModel | null;
  /** Not sent with the order: lines are saved one by one, and this copy may lack the newest. */
  @HasMany(undefined, undefined, { keptByServer: true }) lines?: OrderLineModel[];
  @BelongsTo() origin?: OriginModel | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @Attribute() total_lines?: number;
  @Attribute() total_lines_fulfillment_done?: number;
  @Attribute() total_lines_problems?: number;
  @Attribute() total_lines_without_problems?: number;
  @Attribute() remote_id?: string | null;
  @Attribute() voucher_code?: string | null;
  @Attribute() monthly_period_availability?: number | null;
  @Attribute() total_without_monthly_period?: number | null;
  @Attribute() has_problems?: boolean;
  @Attribute() has_unsolved_problems?: boolean;
  @Attribute() contract_period?: Record<string, unknown> | null;
  @Attribute() reseller_id?: string | null;

  /** Whether the customer comes for it. If the shop has deleted the method, the address tells: a store's has no user. */
  get is_pickup(): boolean {
    const { shipping_method: method, shipping_address: address } = this;
    return method ? method.method_type !== 'delivery' : Boolean(address && !address.user);
  }

  override toString(): string {
    return this.textFrom(this.order_num && `#${this.order_num}`);
  }

  // This app doesn't use the members below.

  /** The verdict of the order's fraud check. */
  getFraudResult(): Observable<string> {
    // Loaded on demand, so that the fraud-check plug-in is not part of the code that the app loads at its start.
    return defer(() => import('@qov/plugins/fraud_consultation')).pipe(
      switchMap(({ FraudConsultationModel }) =>
        this.service.findAll(FraudConsultationModel, {
          filter: { order__id: this.id },
          fields: 'score,message,result',
        }),
      ),
      map((answer) => {
        const [consultation] = answer.getModels();
        return consultation ? consultation.result : 'Error, no model';
      }),
    );
  }
}
