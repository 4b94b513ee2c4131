import type { AmountOptions } from '@qov/core/decorator';
import type { TextMask } from './mask';

/**
 * The points between thousands. Each has three digits behind it, then another point or comma, or (second
 * pattern) the end of the text.
 */
const BEFORE_MARK = /\.(?=\d{3}[.,])/g;
const BEFORE_MARK_OR_END = /\.(?=\d{3}([.,]|$))/g;

/**
 * Formats a text as an amount. The points that people in Brazil type between thousands are dropped, and a typed comma
 * counts as the decimal point. `ngx-mask` can't be used for this: when the "1" of "105.00" is deleted, it shows
 * "0.05".
 */
export class AmountMask implements TextMask {
  readonly inputMode = 'decimal';

  private readonly places: number;
  private readonly mark: string;
  /** Finds the points to drop. It is null while the point in the box is known to be the decimal one. */
  private thousands: RegExp | null = null;
  /** How many decimals the box shows. */
  private decimals = 0;

  constructor(private readonly options: AmountOptions) {
    this.places = Number(options.decimal ?? 2);
    this.mark = options.decimalCaracter ?? '.';
  }

  layOut(held: string): string {
    this.thousands = null;
    return this.write(held);
  }

  layOutTyped(typed: string, isNew: boolean): string {
    const text = typed.replace(/[^\d.,-]/g, '');
    if (isNew) this.expectThousands();
    // A second point shows that the first one stood between thousands.
    if (this.thousands && /\..*\./.test(text)) this.thousands = BEFORE_MARK_OR_END;
    const amount = this.withoutThousands(text);
    if (text.includes(',')) this.thousands = null;
    return this.write(amount);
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

  private expectThousands(): void {
    const { hasThousands = this.places <= 2 } = this.options;
    this.thousands = hasThousands ? BEFORE_MARK_OR_END : BEFORE_MARK;
  }

  private withoutThousands(text: string): string {
    if (this.thousands) return /^-?0*[.,]/.test(text) ? text : text.replace(this.thousands, '');
    // The point before the decimals stays the decimal one when another is typed in front of it.
    return text.replace(new RegExp(`[.,](?=.*[.,]\\d{${this.decimals}}$)`, 'g'), '');
  }

  private write(text: string): string {
    const { thousand = '', isSigned } = this.options;
    const parts = text.replaceAll(thousand, '').split(/[.,]/);
    const [whole, ...rest] = parts.map((part) => part.replace(/\D/g, ''));
    const sign = isSigned && text.startsWith('-') ? '-' : '';
    const grouped = sign + whole!.replace(/\B(?=(\d{3})+$)/g, thousand);
    // A whole number keeps typed decimals too: without them, "1.500,00" would become 150000 while it is typed.
    const decimals = rest.join('').slice(0, this.places || Infinity);
    this.decimals = decimals.length;
    if (rest.length) return grouped + this.mark + decimals;
    this.expectThousands();
    return grouped;
  }
}
