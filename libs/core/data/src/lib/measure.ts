/** A product, its stock record, or its line in a cart or order. */
interface Sold {
  unit_type?: string | null;
}

interface OrderedLine {
  quantity: number;
  sold: { weight?: string | number | null };
  total_weight?: string | null;
}

const WEIGHED = ['by_weight', 'weight_by_unit'];

/** Whether the price is per kilogram. Some records write the unit in capitals. */
export const isPricedByKilo = (sold?: Sold) => WEIGHED.includes(sold?.unit_type?.toLowerCase() ?? '');

/** Whether stock and sale limits are in kilograms. */
export const isLimitedByWeight = (sold?: Sold) => WEIGHED.includes(sold?.unit_type ?? '');

/** Whether a quantity counts weighed portions instead of pieces. */
export const isCountedInPortions = (sold?: Sold) => sold?.unit_type === 'by_weight';

/** Removes binary errors: 7 × 0.35 kg must not fall short of a limit of 2.45 kg. */
export const roundedWeight = (kilograms: number) => Number(kilograms.toFixed(6));

/**
 * The weight of all ordered units of a line together, in kilograms; 0 for a product without a weight. Only the server knows
 * whether `quantity` counts units: of weighed goods that staff has added, it is the weight itself.
 */
export const orderedWeight = ({ quantity, sold, total_weight }: OrderedLine) =>
  Number(total_weight ?? roundedWeight(quantity * Number(sold.weight ?? 0)));
