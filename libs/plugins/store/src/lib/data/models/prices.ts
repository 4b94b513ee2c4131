import { isLimitedByWeight, isPricedByKilo } from '@qov/core/data';
import { COUNT_MASK, MEASURE_MASK } from '@qov/core/decorator';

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

/** The mask of minimum stocks and sale limits: kilograms of goods sold by weight, else pieces. */
export const stockLimitMask = (sold: Pick<Prices, 'unit_type'>) =>
  isLimitedByWeight(sold) ? MEASURE_MASK : COUNT_MASK;

/** The mask of stocks, which may be negative. */
export const stockMask = (sold: Pick<Prices, 'unit_type'>) => ({ ...stockLimitMask(sold), isSigned: true });
