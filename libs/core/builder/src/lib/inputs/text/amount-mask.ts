import type { TextMask } from './mask';

/** How `AmountMask` writes an amount. */
export interface AmountOptions {
  thousand?: string;
  decimalCaracter?: string;
  decimal?: number | string;
  isSigned?: boolean;
}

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
  /** Finds the points to drop. It is null while the point in the box is known to be the decimal one. */
  private thousands: RegExp | null = null;
  /** How many decimals the box shows. */
  private decimals = 0;

  constructor(private readonly options: AmountOptions) {
    this.places = Number(options.decimal ?? 2);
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

  /**
   * Drops zeros at the end of amounts that may have more than two decimals, such as kilograms: "1.000" becomes "1",
   * so that the user sees which number is stored.
   */
  tidy(text: string): string {
    // The amount is stored as the box shows it now, so its point stands before decimals from here on.
    if (text.includes('.')) this.thousands = null;
    return this.places > 2 && text.includes('.') ? text.replace(/\.?0*$/, '') : text;
  }

  isWhole(text: string): boolean {
    return /\d/.test(text);
  }

  private expectThousands(): void {
    this.thousands = this.places > 2 ? BEFORE_MARK : BEFORE_MARK_OR_END;
  }

  private withoutThousands(text: string): string {
    if (this.thousands) return /^-?0*[.,]/.test(text) ? text : text.replace(this.thousands, '');
    // The point before the decimals stays the decimal one when another is typed in front of it.
    return text.replace(new RegExp(`[.,](?=.*[.,]\\d{${this.decimals}}$)`, 'g'), '');
  }

  private write(text: string): string {
    const { thousand = '', decimalCaracter = '.', isSigned } = this.options;
    const parts = text.replaceAll(thousand, '').split(/[.,]/);
    const [whole, ...rest] = parts.map((part) => part.replace(/\D/g, ''));
    const sign = isSigned && text.startsWith('-') ? '-' : '';
    const grouped = sign + whole!.replace(/\B(?=(\d{3})+$)/g, thousand);
    const decimals = rest.join('').slice(0, this.places);
    this.decimals = decimals.length;
    if (rest.length && this.places) return grouped + decimalCaracter + decimals;
    this.expectThousands();
    return grouped;
  }
}
