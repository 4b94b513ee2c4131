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
import type {
  AvailableShippingMethod,
  PaymentChoice,
  ShippingChoice,
} from '../interfaces/Checkout.interface';
import type { BookingSlotModel } from './BookingSlot.model';
import type { CartItemModel } from './CartItem.model';
import type { CartContractPeriodModel } from './CartContratPeriod.model';
import type { CartTermModel } from './CartTerm.model';
import type { OriginModel } from './Origin.model';
import type { PaymentMethodModel } from './PaymentMethod.model';
import type { ShippingMethodModel } from './ShippingMethod.model';
import type { WarehouseModel } from './Warehouse.model';

/** The cart as the server keeps it. The app writes the customer's choices; the server computes every amount. */
export class CartModel extends AbstractModel {
  static override readonly type: string = 'Cart';
  static override readonly endpoint: string = 'store/cart';
  static override readonly include: string | null =
    'billing_address,shipping_address,shipping_method,contract_period,origin';
  /** Never looked for: it could take over the customer's cart of another phone. */
  static override readonly recognisedBy = [];
  static override readonly smartTableOptions = listOf(
    { id: 'Cart number', created: 'Created', status: 'Status', email: 'E-mail' },
    { editable: false, actions: { add: false, edit: true, delete: false, position: 'left' } },
  );

  @Attribute() override id!: string;
  /** Not set on the cart of a visitor who has not signed in. */
  @BelongsTo() user?: UserModel | null;
  @Attribute() email?: string | null;
  /** The key to the cart: with it, anybody can read the cart without a sign-in. */
  @Attribute() token!: string;
  @Attribute() total_quantity?: number;
  @Attribute() status?: string;
  @BelongsTo() billing_address?: AddressModel | null;
  @BelongsTo() shipping_address?: AddressModel | null;
  @BelongsTo() shipping_method?: ShippingMethodModel | null;
  @BelongsTo() booking_slot?: BookingSlotModel | null;
  @Attribute() booking_deadline?: string | null;
  @BelongsTo() warehouse?: WarehouseModel | null;
  @BelongsTo() payment_method?: PaymentMethodModel | null;
  @Attribute() payment_method_extra_data?: PaymentChoice | null;
  @Attribute() shipping_method_extra_data?: ShippingChoice | null;
  @Attribute() extra_data?: { app_version?: string; [key: string]: unknown } | null;
  @HasMany(undefined, undefined, { keptByServer: true }) items?: CartItemModel[];
  @Attribute() total!: number;
  @Attribute() savings?: number | null;
  @Attribute() subtotal!: number;
  /** Zero or negative. */
  @Attribute() discount?: number | null;
  @Attribute() fees?: number | null;
  @Attribute() shipping_price?: number | null;
  @Attribute() taxes?: number | null;
  @HasMany(undefined, undefined, { keptByServer: true }) terms?: CartTermModel[];
  @BelongsTo() contract_period?: CartContractPeriodModel | null;
  @Attribute() is_shipping_required?: boolean;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
  @BelongsTo() origin?: OriginModel | null;
  @Attribute() available_shipping_methods?: AvailableShippingMethod[] | null;
  @Attribute() get_shipping?: number | null;
  @Attribute() has_variable_weight?: boolean;
  @Attribute() voucher_code?: string | null;
  @Attribute() total_monthly_period?: Record<string, unknown> | null;
  @Attribute() monthly_period_availability?: number | null;
  @Attribute() total_without_monthly_period?: number | null;

  /** The shipping address, if a delivery can go there. After a pickup it is a store's, which belongs to no customer. */
  get delivery_address(): AddressModel | undefined {
    return this.shipping_address?.user ? this.shipping_address : undefined;
  }

  /** Until when the booked slot stays reserved. */
  get booking_deadline_date(): Date | null {
    return this.booking_deadline ? new Date(this.booking_deadline) : null;
  }

  override toString(): string {
    return String(this.id);
  }
}
