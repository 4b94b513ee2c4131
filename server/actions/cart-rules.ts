/*
 * Lists the attributes of carts and products that the back office is offered for voucher
 * conditions, and marks a rule's `used` as fixed.
 */
import type { Extension } from '../extension.ts';

/** Voucher rules, which the back office edits. */
export const CART_RULES: Extension = {
  actions: {
    'GET store/discount/cart-rule/discount_options': (call) => call.plain({ data: { Cart } }),
    'GET store/discount/cart-rule/discount_options_items': (call) =>
      call.plain({ data: { Product: ['name', 'brand', 'sku', 'unit_type'], Cart } }),
  },
  types: { CartRule: { fixed: ['used'] } },
};

/**
 * The constant's name is also the key in both answers, so renaming it changes what clients
 * receive.
 */
const Cart = ['subtotal', 'total_quantity', 'weight'];
