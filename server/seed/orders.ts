import type { Seed } from '../world.ts';
import { HISTORY_RECORDS, USED_SLOTS } from './orders/history.ts';
import { PAYMENT_RECORDS } from './orders/payments.ts';
import { shippingRecords } from './orders/shipping.ts';
import { VOUCHER_RECORDS } from './orders/vouchers.ts';

/** Shipping and payment methods, vouchers, and the orders placed so far. */
export const ORDERS_SEED: Seed = {
  ...shippingRecords(USED_SLOTS),
  ...PAYMENT_RECORDS,
  ...VOUCHER_RECORDS,
  ...HISTORY_RECORDS,
};
