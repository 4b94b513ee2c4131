import { cents } from './prices.ts';
import { invalid } from './refusal.ts';
import { isObject } from './values.ts';
import type { Entry, World } from './world.ts';

/** The records that a rule's conditions refer to by name: `Cart` and `Product`. */
type Records = Record<string, Record<string, unknown>>;

interface Goods {
  product: Entry;
  total: number;
}

/** The discount of a voucher code on these goods; 0 while the cart does not meet the voucher's conditions. */
export function voucherDiscount(code: unknown, cart: Records[string], goods: Goods[], world: World): number {
  const rule = ruleFor(code, world);
  if (!rule || !isMet(rule.conditions, { Cart: cart })) return 0;
  const counted = goods.filter(({ product }) =>
    isMet(rule.item_conditions, { Cart: cart, Product: product }),
  );
  const sum = counted.reduce((total, one) => total + one.total, 0);
  const value = Number(rule.value) || 0;
  return cents(Math.max(0, Math.min(sum, rule.rule_type === 'percentage' ? (sum * value) / 100 : value)));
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

function compare(operator: string, held: unknown, asked: unknown): boolean {
  switch (operator) {
    case '==':
      return String(held) === String(asked);
    case '!=':
      return String(held) !== String(asked);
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
