import { cents } from './prices.ts';
import { invalid } from './refusal.ts';
import { isObject } from './values.ts';
import type { Entry, World } from './world.ts';

/** The records that a rule's conditions refer to by name: `Cart` and `Product`. */
type Records = Record<string, Record<string, unknown>>;

/** A discount as an order keeps it, because its goods may change until they are picked, and the rule at any time. */
export interface Voucher {
  rule_type: unknown;
  value: unknown;
  item_conditions: unknown;
  /** The cart's sums, which the conditions may refer to. */
  cart: Records[string];
}

/** The voucher with this code, if it is valid now and a cart with these sums meets its conditions. */
export function voucherFor(code: unknown, cart: Records[string], world: World): Voucher | undefined {
  const rule = ruleFor(code, world);
  if (!rule || !isMet(rule.conditions, { Cart: cart })) return undefined;
  const { rule_type, value, item_conditions } = rule;
  return { rule_type, value, item_conditions, cart };
}

/** Whether the voucher lowers the price of this product. */
export const isFor = (product: Entry, voucher: Voucher | undefined): boolean =>
  !!voucher && isMet(voucher.item_conditions, { Cart: voucher.cart, Product: product });

/** The voucher's discount on goods of this price, zero or negative. The goods must be those that it is for. */
export function discountOn(price: number, { rule_type, value: entered }: Voucher): number {
  const value = Number(entered) || 0;
  const off = rule_type === 'percentage' ? (price * value) / 100 : value;
  return 0 - cents(Math.max(0, Math.min(price, off)));
}

/** The `CartRule` with this voucher code, if it is valid now. */
export function ruleFor(code: unknown, world: World): Entry | undefined {
  const now = Date.now();
  return world.all('CartRule').find((rule) => {
    const limit = Number(rule.usage_limit) || Infinity;
    return (
      !!code &&
      !!rule.voucher &&
      sameCode(rule.voucher, code) &&
      !!rule.is_active &&
      Number(rule.used ?? 0) < limit &&
      (!rule.start || Date.parse(String(rule.start)) <= now) &&
      (!rule.end || Date.parse(String(rule.end)) > now)
    );
  });
}

/** The app recognises these texts and shows messages of its own for them. */
export const REFUSED = {
  emptyCart: () => invalid('no itens on cart'),
  unknown: () => invalid('voucher invalid'),
  nothingOff: () => invalid('no discount'),
};

const sameCode = (one: unknown, other: unknown) =>
  String(one).trim().toUpperCase() === String(other).trim().toUpperCase();

/**
 * Conditions as the back office writes them: `{ AND: [{ '>=': [{ var: 'Cart.subtotal' }, 50] }] }`. An unknown
 * condition counts as not met, so that a rule never gives more than it was meant to.
 */
function isMet(condition: unknown, records: Records): boolean {
  if (!isObject(condition)) return !condition;
  const [[operator, parts] = []] = Object.entries(condition);
  if (!operator) return true;
  if (!Array.isArray(parts)) return false;
  if (operator === 'AND') return parts.every((part) => isMet(part, records));
  if (operator === 'OR') return parts.some((part) => isMet(part, records));
  const [field, asked] = parts;
  const [record = '', attribute = ''] = String(isObject(field) ? field.var : '').split('.');
  return compare(operator, records[record]?.[attribute], asked);
}

/** Not for numbers with leading zeros: those are codes, which differ from one another by their zeros too. */
const AMOUNT = /^-?(0|[1-9]\d*)(\.\d+)?$/;

function isSame(held: unknown, asked: unknown): boolean {
  const [one, other] = [String(held), String(asked)];
  return one === other || (AMOUNT.test(one) && AMOUNT.test(other) && Number(one) === Number(other));
}

function compare(operator: string, held: unknown, asked: unknown): boolean {
  switch (operator) {
    case '==':
      return isSame(held, asked);
    case '!=':
      return !isSame(held, asked);
    case '<':
      return Number(held) < Number(asked);
    case '<=':
      return Number(held) <= Number(asked);
    case '>':
      return Number(held) > Number(asked);
    case '>=':
      return Number(held) >= Number(asked);
    default:
      return false;
  }
}
