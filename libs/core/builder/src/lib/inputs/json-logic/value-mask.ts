import type { AmountOptions } from '@qov/core/decorator';
import { AmountMask } from '../text/amount-mask';
import type { TextMask } from '../text/mask';

/** Shows a stored value unchanged: staff must see a comma in it, with which the condition never holds. */
class ComparedAmountMask extends AmountMask {
  override layOut(held: string): string {
    super.layOut(held);
    return held;
  }
}

const RANGE_COMPARISONS = ['<', '<=', '>', '>='];
const WRITTEN_AMOUNT = /^\s*(R\$\s*)?-?(\d{1,3}(\.\d{3})+|\d+)(,\d+)?\s*$/;
const ANY_AMOUNT = { decimal: Infinity, hasThousands: true, isSigned: true };

/** Leaves all texts as they are, except amounts written as in Brazil: "R$ 1.500" becomes "1500". */
const writtenAmounts: TextMask = {
  layOut: (text) => text,
  read: (text) => (WRITTEN_AMOUNT.test(text) ? readWith(new AmountMask(ANY_AMOUNT), text) : text),
  isWhole: () => true,
  inputMode: null,
};

/**
 * How the value of a condition is read. `amount` describes the values of the compared variable, if they are known to
 * be numbers.
 */
export function valueMask(comparison: string, amount?: AmountOptions): TextMask | null {
  if (amount) return new ComparedAmountMask(amount);
  return RANGE_COMPARISONS.includes(comparison) ? writtenAmounts : null;
}

/** The value of a text that was typed before its mask applied. */
export function readWith(mask: TextMask | null, text: string): string {
  const typed = mask?.layOutTyped?.(text, true) ?? text;
  return mask?.read?.(typed) ?? typed;
}
