/*
 * Checks how a scanned code is split into a product code and a quantity. Both tables fall back to
 * the same scale label, so a row names only what differs from it.
 */
import { productCode, quantityMaths, type LabelSettings } from './barcodes';

/**
 * Splits into "2", the product digits "123456" and the value "001500", which reads as 1.5 kg at
 * the default precision or as R$ 15,00.
 */
const LABEL = '2123456001500';

// Each spacer digit shortens the product code from its end: "2" leaves 1234. Codes that don't
// begin with "2" are only padded to 13 digits, and longer ones stay whole.
it.each<{ barcode?: string; spacer?: unknown; code: string }>([
  { spacer: '2', code: '0000000001234' },
  { spacer: '1', code: '0000000012345' },
  { spacer: '0', code: '0000000123456' },
  { spacer: undefined, code: '0000000123456' },
  // The setting is a string: a number counts as not set.
  { spacer: 1, code: '0000000123456' },
  { barcode: '12345678', code: '0000012345678' },
  { barcode: '78900000040159', code: '78900000040159' },
])('reads the product $code from $barcode with the spacer $spacer', ({ barcode = LABEL, spacer, code }) =>
  expect(productCode(barcode, { variable_tag_spacer: spacer as string })).toBe(code),
);

// Rows without `settings` read the value as a price: 15.00 / 12.99 gives 1.155 kg after rounding
// to three decimals. A precision of 0 falls back to 1000.
it.each<{
  barcode?: string;
  unit_type?: string;
  base_price?: number;
  settings?: LabelSettings;
  quantity: number;
}>([
  { settings: { variable_tag_type: 'w' }, quantity: 1.5 },
  { settings: { variable_tag_type: 'w', variable_tag_precision: '' }, quantity: 1.5 },
  { settings: { variable_tag_type: 'w', variable_tag_precision: 0 }, quantity: 1.5 },
  { settings: { variable_tag_type: 'w', variable_tag_precision: '10000' }, quantity: 0.15 },
  { base_price: 30, quantity: 0.5 },
  { base_price: 12.99, quantity: 1.155 },
  { base_price: 0, quantity: Infinity },
  { unit_type: 'weight_by_unit', base_price: 30, quantity: 0.5 },
  { unit_type: 'regular', quantity: 1 },
  // Goods that the scale has not labelled have no weight in their code.
  { barcode: '1234', settings: { variable_tag_type: 'w' }, quantity: 0 },
])(
  'takes $barcode of $unit_type at $base_price with $settings for $quantity',
  ({ barcode = LABEL, unit_type = 'by_weight', base_price, settings = {}, quantity }) =>
    expect(quantityMaths({ unit_type, base_price }, barcode, settings)).toBe(quantity),
);
