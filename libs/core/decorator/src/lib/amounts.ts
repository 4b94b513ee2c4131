/** How a form reads and writes a number. Forms of the CMS bring options of the same shape. */
export interface AmountOptions {
  thousand?: string;
  decimalCaracter?: string;
  /** The most decimals; 0 for whole numbers. */
  decimal?: number | string;
  isSigned?: boolean;
  /**
   * Whether the point in "1.500" stands between thousands. By default it does, unless the number may have more than
   * two decimals.
   */
  hasThousands?: boolean;
}

/** The mask of prices: two decimals behind a point, as the server reads them. */
export const MONEY_MASK = { money: true, thousand: '', decimalCaracter: '.', decimal: 2 };

/** The mask of weights, sizes and percentages: "1.500" is one and a half. */
export const MEASURE_MASK = { ...MONEY_MASK, decimal: 3 };

/** The mask of pieces, orders, days or grams: whole numbers, "1.500" is a thousand and a half. */
export const COUNT_MASK = { ...MONEY_MASK, decimal: 0 };

/** The mask of places in an order and of priorities: whole numbers that may be negative. */
export const POSITION_MASK = { ...COUNT_MASK, isSigned: true };
