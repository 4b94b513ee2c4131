import { isPricedByKilo } from '@qov/core/data';
import { MEASURE_MASK } from '@qov/core/decorator';

/** The prices of a product, in one store or for all stores. Prices that staff enter are strings. */
export interface Prices {
  unit_type?: string | null;
  /** The price of one sale unit, discounts included. */
  price?: number | null;
  /** The price of a kilogram, discounts included. */
  kilogram_price?: number | null;
  /** The price before discounts. */
  base_price?: number | null;
  pricing_sale?: string | null;
}

export type Price = number | null | undefined;

/** The customer's price: for a kilogram of a weighed product, else for one unit. */
export function discountPrice(prices: Prices): Price {
  return isPricedByKilo(prices) ? prices.kilogram_price : prices.price;
}

/**
 * The price without discounts; the same as `discountPrice` if there are none. A club price that is not below the list
 * price is no discount.
 */
export function fullPrice(prices: Prices, listPrice?: string | null, clubPrice?: string | null): Price {
  const { base_price, price, pricing_sale } = prices;
  if (base_price !== price) return base_price;
  const hasClubPrice = Boolean(clubPrice) && Number(clubPrice) < Number(listPrice);
  return hasClubPrice || pricing_sale ? Number(listPrice) : base_price;
}

/** The mask of minimum stocks. They are mostly pieces, but may be kilograms with decimals. */
export const MIN_STOCK_MASK = { ...MEASURE_MASK, hasThousands: true };
