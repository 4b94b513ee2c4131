import type { TypeInfo } from '../world.ts';

const CARD = [
  'alias',
  'cc_name',
  'cc_brand',
  'cc_last_digits',
  'cc_exp_month',
  'cc_exp_year',
  'taxvat',
  'one_time_use',
] as const;

/** The collector's results for a line. `same` compares them too, so that a picked product can be added again. */
const PICKED = ['quantity_fulfilled', 'collected', 'not_found', 'replaced', 'cancelled'] as const;

/** Carts, shipping, payment, and orders with the staff's work on them. */
export const ORDER_TYPES = {
  Cart: {
    endpoint: 'store/cart',
    objects: ['extra_data', 'payment_method_extra_data', 'shipping_method_extra_data'],
    one: {
      user: 'User',
      warehouse: 'Warehouse',
      shipping_address: 'Address',
      billing_address: 'Address',
      shipping_method: 'ShippingMethod',
      booking_slot: 'BookingSlot',
      payment_method: 'PaymentMethod',
      contract_period: 'CartContractPeriod',
      origin: 'Origin',
    },
    many: { terms: 'CartTerm' },
    owned: { items: { type: 'CartItem', by: 'cart' } },
  },
  CartItem: {
    endpoint: 'store/cart-item',
    objects: ['data'],
    notes: ['customer_notes'],
    one: { cart: 'Cart', product: 'Product' },
  },
  CartTerm: { endpoint: 'store/cart-term', many: { products: 'Product' } },
  CartContractPeriod: { endpoint: 'store/cart-contract-period', many: { products: 'Product' } },
  CartRule: { endpoint: 'store/discount/cart-rule' },
  Origin: { endpoint: 'store/origin' },

  ShippingMethod: {
    endpoint: 'store/shipping-method',
    many: { warehouse: 'Warehouse' },
    owned: {
      store_postal_codes: { type: 'StorePostalCodeRange', by: 'storecarriermanual' },
      booking_rules: { type: 'BookingRules', by: 'storecarriermanual' },
    },
  },
  StorePostalCodeRange: {
    endpoint: 'store/store-postal-code-range',
    one: { shippingmethod: 'ShippingMethod', storecarriermanual: 'ShippingMethod' },
  },
  BookingRules: {
    endpoint: 'store/booking-rules',
    one: { shipping_method: 'ShippingMethod', storecarriermanual: 'ShippingMethod' },
  },
  BookingSlot: {
    endpoint: 'store/booking-slot',
    many: { shipping_methods: 'ShippingMethod' },
    owned: { orders: { type: 'Order', by: 'booking_slot' } },
  },

  PaymentMethod: {
    endpoint: 'store/payment',
    one: { icon: 'Media', pix_integration: 'IntegrationPix' },
    many: { warehouse: 'Warehouse' },
  },
  IntegrationPix: {
    endpoint: 'pix/integration',
    one: { crt_file: 'Media', key_file: 'Media', template_mail: 'Email' },
  },
  TransactionPix: {
    endpoint: 'pix/transaction',
    isReadOnly: true,
    one: { integration: 'IntegrationPix', order: 'Order', user: 'User' },
  },
  CreditCard: {
    endpoint: 'store/credit-card',
    same: { by: ['user', 'payment_method', 'billing_address', ...CARD] },
    one: { user: 'User', payment_method: 'PaymentMethod', billing_address: 'Address' },
  },
  Transaction: {
    endpoint: 'store/transaction',
    isReadOnly: true,
    one: {
      user: 'User',
      order: 'Order',
      billing_address: 'Address',
      credit_card: 'CreditCard',
      payment_method: 'PaymentMethod',
    },
  },
  Bank: { endpoint: 'store/bank' },

  Order: {
    endpoint: 'store/order',
    one: {
      step: 'OrderStep',
      user: 'User',
      billing_address: 'Address',
      shipping_address: 'Address',
      shipping_method: 'ShippingMethod',
      booking_slot: 'BookingSlot',
      warehouse: 'Warehouse',
      payment_method: 'PaymentMethod',
      collector_assigned: 'User',
      packer_assigned: 'User',
      deliveryman_assigned: 'User',
      origin: 'Origin',
    },
    owned: { lines: { type: 'OrderLine', by: 'order' } },
  },
  OrderLine: {
    endpoint: 'store/order-line',
    notes: ['collector_notes'],
    // `is_added`: what staff adds is no repeat of what the customer has ordered.
    same: { by: ['order', 'product', 'replaces', 'is_added', ...PICKED] },
    one: { order: 'Order', product: 'Product' },
  },
  // Read-only: the server's code looks steps up by their slugs.
  OrderStep: { endpoint: 'store/order-step', isReadOnly: true },
  FraudConsultation: {
    endpoint: 'fraud-consultation/consultation',
    one: { order: 'Order', consultation_method: 'FraudConsultationMethod' },
  },
  FraudConsultationMethod: { endpoint: 'fraud-consultation/method' },

  Box: {
    endpoint: 'store/box',
    same: { by: ['order'] },
    one: { user: 'User', order: 'Order' },
    owned: { lines: { type: 'BoxLine', by: 'box_list' } },
  },
  BoxLine: {
    endpoint: 'store/box-line',
    same: { by: ['box_list', 'type', 'code'], named: 'code' },
    one: { box_list: 'Box' },
  },
  Pickup: { endpoint: 'store/pickup', notes: ['notes'], one: { user: 'User', order: 'Order' } },
  Delivery: {
    endpoint: 'store/delivery',
    one: { user: 'User' },
    owned: { lines: { type: 'DeliveryLine', by: 'delivery_list' } },
  },
  DeliveryLine: {
    endpoint: 'store/delivery-line',
    notes: ['notes'],
    one: { order: 'Order', delivery_list: 'Delivery' },
    many: { images: 'Media' },
  },
} as const satisfies Record<string, TypeInfo>;
