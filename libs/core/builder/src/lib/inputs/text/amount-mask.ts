import type { AmountOptions } from '@qov/core/decorator';
import type { TextMask } from './mask';

/** Stands in `typed` for the mark that is known to be before the decimals. */
const DECIMAL = '|';

/**
 * The points between thousands. Each has three digits behind it, then another point or comma, or (second
 * pattern) the end of the text.
 */
const BEFORE_MARK = /\.(?=\d{3}[.,])/g;
const BEFORE_MARK_OR_END = /\.(?=\d{3}([.,]|$))/g;

/** An amount written as in English, such as "1,500.00". */
const ENGLISH = /^-?[1-9]\d{0,2}(,\d{3})+\.\d/;

/**
 * Formats a text as an amount. The points that people in Brazil type between thousands are dropped, and a typed comma
 * counts as the decimal point. `ngx-mask` can't be used for this: when the "1" of "105.00" is deleted, it shows
 * "0.05".
 */
export class AmountMask implements TextMask {
  readonly inputMode = 'decimal';

  private readonly places: number;
  private readonly mark: string;
  /** The text as the user typed it. The box shows a point for its comma, and leaves out decimals that are too many. */
  private typed = '';
  private shown = '';
  /** Whether a point with three digits behind it stands between thousands, also at the end of the text. */
  private hasThousands = false;

  constructor(private readonly options: AmountOptions) {
    this.places = Number(options.decimal ?? 2);
    this.mark = options.decimalCaracter ?? '.';
  }

  layOut(held: string): string {
    const text = this.clean(held);
    // A text with two marks has been typed into a condition, and is no number yet.
    return this.write(/[.,].*[.,]/.test(text) ? text : text.replace(/[.,]/, DECIMAL));
  }

  layOutTyped(text: string, isNew: boolean): string {
    if (isNew) this.typed = this.shown = '';
    return this.write(this.edited(this.clean(text)));
  }

  /** Drops a decimal point without decimals and, except for prices, the zeros at the end: "1.000" becomes "1". */
  read(text: string): string {
    const [whole, decimals = ''] = text.split(this.mark);
    const isPrice = this.places === 1 || this.places === 2;
    const kept = isPrice ? decimals : decimals.replace(/0+$/, '');
    return kept ? whole + this.mark + kept : whole!;
  }

  isWhole(text: string): boolean {
    return /\d/.test(text) && (this.places > 0 || !this.read(text).includes(this.mark));
  }

  private clean(text: string): string {
    const { thousand = '', isSigned } = this.options;
    const amount = text.replaceAll(thousand, '').replace(/[^\d.,-]/g, '');
    return amount.replace(isSigned ? /(?!^)-/g : /-/g, '');
  }

  /** The typed text after an edit that has changed the box from `shown` to `text`. */
  private edited(text: string): string {
    const { typed, shown, mark } = this;
    if (typed === shown) return text;
    if (text.startsWith(shown)) return typed + text.slice(shown.length);
    // The point before the decimals stays the decimal one when another is typed in front of it.
    const [whole, decimals] = shown.split(mark);
    if (decimals === undefined) return text;
    if (text.endsWith(mark + decimals)) return text.slice(0, -decimals.length - 1) + DECIMAL + decimals;
    return text.startsWith(whole + mark) ? text.replace(mark, DECIMAL) : text;
  }

  private write(typed: string): string {
    const { thousand = '' } = this.options;
    this.typed = this.withoutThousands(typed);
    const [whole, ...rest] = this.typed.split(/[.,|]/);
    // A whole number keeps typed decimals too: without them, "1.500,00" would become 150000 while it is typed.
    const decimals = rest.join('').slice(0, this.places || Infinity);
    const ending = rest.length ? this.mark + decimals : '';
    this.shown = whole + ending;
    return whole!.replace(/\B(?=(\d{3})+$)/g, thousand) + ending;
  }

  private withoutThousands(text: string): string {
    if (text.includes(DECIMAL)) return text.replace(/[.,]/g, '');
    if (ENGLISH.test(text)) return text.replaceAll(',', '').replace('.', DECIMAL);
    if (!/[.,]/.test(this.typed)) this.hasThousands = this.options.hasThousands ?? this.places <= 2;
    // A second point shows that the first one stood between thousands.
    if (/\..*\./.test(text)) this.hasThousands = true;
    if (/^-?0*[.,]/.test(text)) return text;
    return text.replace(this.hasThousands ? BEFORE_MARK_OR_END : BEFORE_MARK, '');
  }
}
