import { inReais } from '@qov/core/services';
import type { DisableReasons, ShippingLimit } from '@qov/plugins/store';

const amount = new Intl.NumberFormat('pt-BR');

const asNumber = (value: number) => amount.format(value);
const asWeight = (value: number) => `${amount.format(value)} Kg`;

const LIMITS: Record<ShippingLimit, [words: string, written: (value: number) => string]> = {
  minimum_order_price: ['não atingiu o mínimo do pedido', inReais],
  maximum_order_price: ['excedeu valor máximo do pedido', inReais],
  minimum_items_quantity: ['não atingiu a quantidade mínima de itens', asNumber],
  maximum_items_quantity: ['excedeu quantidade máxima de itens', asNumber],
  minimum_order_weight: ['não atingiu o peso mínimo', asWeight],
  maximum_order_weight: ['excedeu peso máximo', asWeight],
};

/** The limits that a cart breaks, in the customer's words. Limits without a text in `LIMITS` are left out. */
export const limitsInWords = (reasons: DisableReasons): string[] =>
  Object.entries(LIMITS).flatMap(([limit, [words, written]]) => {
    const value = reasons[limit as ShippingLimit];
    return value === undefined ? [] : `${words}: ${written(Number(value))}`;
  });
