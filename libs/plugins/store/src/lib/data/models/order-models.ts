import type { ModelClass } from '@qov/core/data';
import { BankModel } from './Bank.model';
import { BookingRulesModel } from './BookingRules.model';
import { BookingSlotModel } from './BookingSlot.model';
import { BoxModel } from './Box.model';
import { BoxLineModel } from './BoxLine.model';
import { CartModel } from './Cart.model';
import { CartContractPeriodModel } from './CartContratPeriod.model';
import { CartItemModel } from './CartItem.model';
import { CartRuleModel } from './CartRule.model';
import { CartTermModel } from './CartTerm.model';
import { CreditCardModel } from './CreditCard.model';
import { DeliveryModel } from './Delivery.model';
import { DeliveryLineModel } from './DeliveryLine.model';
import { OrderModel } from './Order.model';
import { OrderEventModel } from './OrderEvent.model';
import { OrderLineModel } from './OrderLine.model';
import { OrderStepModel } from './OrderStep.model';
import { OriginModel } from './Origin.model';
import { PaymentMethodModel } from './PaymentMethod.model';
import { PaymentOfflineModel } from './PaymentOffline.model';
import { PickupModel } from './Pickup.model';
import { ShippingMethodModel } from './ShippingMethod.model';
import { StorePostalCodeRangeModel } from './StorePostalCodeRangeModel';
import { TransactionModel } from './Transaction.model';

/** The records of carts and orders, by the type names that the server writes. */
export const ORDER_MODELS: Record<string, ModelClass> = {
  Bank: BankModel,
  BookingRules: BookingRulesModel,
  BookingSlot: BookingSlotModel,
  Box: BoxModel,
  BoxLine: BoxLineModel,
  Cart: CartModel,
  CartContractPeriod: CartContractPeriodModel,
  CartItem: CartItemModel,
  CartRule: CartRuleModel,
  CartTerm: CartTermModel,
  CreditCard: CreditCardModel,
  Delivery: DeliveryModel,
  DeliveryLine: DeliveryLineModel,
  Order: OrderModel,
  OrderEvent: OrderEventModel,
  OrderLine: OrderLineModel,
  OrderStep: OrderStepModel,
  Origin: OriginModel,
  PaymentMethod: PaymentMethodModel,
  PaymentOffline: PaymentOfflineModel,
  Pickup: PickupModel,
  ShippingMethod: ShippingMethodModel,
  StorePostalCodeRange: StorePostalCodeRangeModel,
  Transaction: TransactionModel,
};

export * from './Bank.model';
export * from './BookingRules.model';
export * from './BookingSlot.model';
export * from './Box.model';
export * from './BoxLine.model';
export * from './Cart.model';
export * from './CartContratPeriod.model';
export * from './CartItem.model';
export * from './CartRule.model';
export * from './CartTerm.model';
export * from './CreditCard.model';
export * from './Delivery.model';
export * from './DeliveryLine.model';
export * from './Order.model';
export * from './OrderEvent.model';
export * from './OrderLine.model';
export * from './OrderStep.model';
export * from './Origin.model';
export * from './PaymentMethod.model';
export * from './PaymentOffline.model';
export * from './Pickup.model';
export * from './ShippingMethod.model';
export * from './StorePostalCodeRangeModel';
export * from './Transaction.model';
