import { isPricedByKilo } from '@qov/core/data';
import type { ConfigGroups } from '@qov/core/services';
import type { ProductModel } from '@qov/plugins/store';

/**
 * How the store's own scales print their labels: "2", a product code, a spacer, and six characters that tell
 * the weight or the price.
 */
export type LabelSettings = Pick<
  ConfigGroups['store_manager_config'],
  'variable_tag_spacer' | 'variable_tag_type' | 'variable_tag_precision'
>;

export type Weighable = Pick<ProductModel, 'unit_type' | 'base_price'>;

/** The product code in a barcode, in the form of `product_sku`. Only the settings "1" and "2" mean a spacer. */
export function productCode(barcode: string, { variable_tag_spacer: spacer }: LabelSettings): string {
  const spaces = spacer === '1' || spacer === '2' ? Number(spacer) : 0;
  const code = barcode.startsWith('2') ? barcode.slice(1, 7 - spaces) : barcode;
  return code.padStart(13, '0');
}

/**
 * The quantity in a barcode: one unit, or the kilograms on the scale's label. Without a usable weight or price
 * in the code the result is 0, NaN or Infinity.
 */
export function quantityMaths(product: Weighable, barcode: string, settings: LabelSettings): number {
  if (!isPricedByKilo(product)) return 1;
  const value = Number(barcode.slice(7, 13));
  if (settings.variable_tag_type !== 'w') return priceToWeight(product, value);
  return value / (Number(settings.variable_tag_precision) || 1000);
}

/** The weight in kilograms that has this price. */
export function priceToWeight({ base_price }: Weighable, cents: number): number {
  return Number((cents / 100 / Number(base_price)).toFixed(3));
}
