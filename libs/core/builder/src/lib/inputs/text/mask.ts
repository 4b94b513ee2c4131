import type { AmountOptions } from '@qov/core/decorator';
import { inFormOf } from '@qov/core/shared';
import type { NgxMaskPipe } from 'ngx-mask';
import { AmountMask } from './amount-mask';
import { TimeMask } from './time-mask';

/** How an `<input>` formats its text, and the keyboard that phones open for it. */
export interface TextMask {
  layOut(text: string): string;
  /**
   * For masks that read typed text differently from the text of a record. `isNew`: the typed text has replaced all
   * that stood in the box.
   */
  layOutTyped?(text: string, isNew: boolean): string;
  /** The value of a typed text, such as "1" for "1.000". The box shows it once it has lost the focus. */
  read?(text: string): string;
  inputMode: 'numeric' | 'decimal' | null;
  /** Whether the text is complete and has a value, as with a time or a postal code. */
  isWhole(text: string): boolean;
}

/** A mask as model classes and forms of the CMS describe it: a pattern, or how to write an amount. */
interface MaskOptions extends AmountOptions {
  mask?: string;
  /** "num" where the pattern takes digits only. */
  type?: string;
  money?: boolean;
}

const TIME_OF_DAY = /^00(:00){1,2}$/;
const TAKES_LETTERS = /[a-z*]/i;
/** Patterns without a fixed length: those with optional places, and the named masks of `ngx-mask`. */
const HAS_NO_LENGTH = /[9*?{]|separator|percent|ip|cpf/i;

/** Reads a field's mask. Patterns are applied by `ngx-mask`, whose pipe is created by the first one that needs it. */
export function readMask(mask: MaskOptions | string, patterns: () => NgxMaskPipe): TextMask | null {
  const options = typeof mask === 'string' ? { mask } : mask;
  if (options.money) return new AmountMask(options);
  const { mask: pattern } = options;
  if (!pattern) return null;
  if (TIME_OF_DAY.test(pattern)) return new TimeMask(pattern.split(':').length);
  return {
    layOut: (text) => patterns().transform(inFormOf(pattern, text), pattern),
    inputMode: options.type === 'num' || !TAKES_LETTERS.test(pattern) ? 'numeric' : null,
    isWhole: (text) =>
      HAS_NO_LENGTH.test(pattern) || pattern.split('||').some(({ length }) => length === text.length),
  };
}
