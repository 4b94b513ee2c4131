import type { NgxMaskPipe } from 'ngx-mask';

/** How a box lays out its text, and the keyboard that phones open for it. */
export interface TextMask {
  layOut(text: string): string;
  inputMode: 'numeric' | 'decimal' | null;
  /** Tells half a time or postal code from a whole one. */
  isWhole(text: string): boolean;
}

/** The options by which records and editors describe masks: a pattern, or how to write an amount. */
interface MaskOptions {
  mask?: string;
  /** "num" where the pattern takes digits only. */
  type?: string;
  money?: boolean;
  thousand?: string;
  decimalCaracter?: string;
  decimal?: number | string;
}

const TAKES_LETTERS = /[a-z*]/i;
/** Patterns with places that may stay empty, and the library's own words, have no length of their own. */
const HAS_NO_LENGTH = /[9*?{]|separator|percent|ip|cpf/i;

/** Reads a field's mask. Patterns are laid out by the library, which is fetched by the first that needs it. */
export function readMask(mask: MaskOptions | string, patterns: () => NgxMaskPipe): TextMask | null {
  const options = typeof mask === 'string' ? { mask } : mask;
  if (options.money)
    return { layOut: (text) => amountText(text, options), inputMode: 'decimal', isWhole: () => true };
  const { mask: pattern } = options;
  if (!pattern) return null;
  return {
    layOut: (text) => patterns().transform(text, pattern),
    inputMode: options.type === 'num' || !TAKES_LETTERS.test(pattern) ? 'numeric' : null,
    isWhole: (text) =>
      HAS_NO_LENGTH.test(pattern) || pattern.split('||').some(({ length }) => length === text.length),
  };
}

/** "1.234,56", as spreadsheets copy it. */
const GROUPED = /^\D*\d{1,3}(\.\d{3})+,\d/;

/**
 * Keeps what belongs to an amount. Both marks stand for the decimal one, whatever keyboard they come from;
 * a second one is a slip. The library is no help here: "105.00" without its 1 becomes "0.05".
 */
function amountText(typed: string, { thousand = '', decimalCaracter = '.', decimal = 2 }: MaskOptions) {
  const text = GROUPED.test(typed) ? typed.replaceAll('.', '') : typed.replaceAll(thousand || ' ', '');
  const [whole, ...rest] = text.split(/[.,]/).map((part) => part.replace(/\D/g, ''));
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, thousand);
  const places = Number(decimal);
  return rest.length && places ? grouped + decimalCaracter + rest.join('').slice(0, places) : grouped;
}
