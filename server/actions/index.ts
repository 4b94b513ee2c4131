/*
 * Gathers the extensions of the action modules into one array for other code to import. An
 * Extension such as ORDER_LINES holds handlers by method and path under actions, and rules by
 * record type under types. A new module joins this array only once it is both imported and listed
 * here.
 */
import type { Extension } from '../extension.ts';
import { ACCOUNT } from './account.ts';
import { ADDRESSES } from './addresses.ts';
import { BACK_OFFICE } from './back-office.ts';
import { BOOKING } from './booking.ts';
import { CART_LINES } from './cart-lines.ts';
import { CART_RULES } from './cart-rules.ts';
import { CART } from './cart.ts';
import { CATALOG } from './catalog.ts';
import { DELIVERIES } from './deliveries.ts';
import { FORM_REPORT } from './form-report.ts';
import { FORMS } from './forms.ts';
import { ORDER_LINES } from './order-lines.ts';
import { ORDERS } from './orders.ts';
import { PACKING } from './packing.ts';
import { PAGES } from './pages.ts';
import { PASSWORD_RESET } from './password-reset.ts';
import { PAYMENT } from './payment.ts';
import { PICKUPS } from './pickups.ts';
import { PLACE_ORDER } from './place-order.ts';
import { PRODUCT_LISTS } from './product-lists.ts';
import { SHIPPING } from './shipping.ts';
import { SPEED_TEST } from './speed-test.ts';
import { START } from './start.ts';
import { STORES } from './stores.ts';
import { UPLOADS } from './uploads.ts';

/**
 * The array keeps the order written here and merges nothing itself, so two entries that name the
 * same route or record type would both stay in it.
 */
export const EXTENSIONS: Extension[] = [
  START,
  SPEED_TEST,
  ACCOUNT,
  PASSWORD_RESET,
  ADDRESSES,
  UPLOADS,
  PAGES,
  FORMS,
  FORM_REPORT,
  CATALOG,
  PRODUCT_LISTS,
  STORES,
  CART,
  CART_LINES,
  CART_RULES,
  SHIPPING,
  BOOKING,
  PAYMENT,
  PLACE_ORDER,
  ORDERS,
  ORDER_LINES,
  PACKING,
  DELIVERIES,
  PICKUPS,
  BACK_OFFICE,
];
